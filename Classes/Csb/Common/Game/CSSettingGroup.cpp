#include "Csb/Common/Game/CSSettingGroup.h"
#include "Csb/Common/Game/CSSwitchTandy.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSSettingGroup::init() {
    _rows = make<Node>();
    addChild(_rows);
    _header = make<SimpleCsb>("menu_setting_list_06.csb");
    _rows->addChild(_header);
    return true;
}

void CSSettingGroup::setLabelString(const std::string& title) {
    need<Text>(_header->getCsb(), "Text_01")->setText(title);
}

// Adds a row below the previous ones. The title's lower edge is at the height 0, so all rows are at negative heights.
void CSSettingGroup::addItem(const std::string& label, bool* value) {
    auto* row = make<SimpleCsb>("menu_setting_list_07.csb");
    need<Text>(row->getCsb(), "Text_01")->setText(label);
    addPart<CSSwitchTandy>(row, need(row->getCsb(), "node_setting_switch_01"), value);
    const float rowHeight = row->getSize().height;
    const float upperEdge = -static_cast<float>(_rowCount) * rowHeight;
    const float lowerEdge = upperEdge - rowHeight;
    row->setY(lowerEdge);
    _rows->addChild(row);
    const bool isFirst = _rowCount == 0;
    if (!isFirst) {
        auto* separator = make<SimpleCsb>("menu_setting_list_08.csb");
        separator->setY(upperEdge);
        _rows->addChild(separator);
    }
    ++_rowCount;

    // The group and its background now reach down to the new row.
    constexpr float margin = 20;
    const float bottom = lowerEdge - margin;
    _rows->setY(-bottom);
    setSize({0, _header->getSize().height - bottom});
    Node* background = need(_header->getCsb(), "Panel_BG");
    background->setSize({background->size().width, background->position().y - bottom});
}
