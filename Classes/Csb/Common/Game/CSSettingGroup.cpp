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

// Adds a row below the previous ones, with a switch that changes `value`. Heights count upwards from the lower edge of
// the group's title, so the heights of all rows are negative.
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
    growDownTo(lowerEdge);
}

// Makes the group and its background so high that they contain the last row, whose lower edge is given, and a margin.
void CSSettingGroup::growDownTo(float lowerEdge) {
    constexpr float margin = 20;
    const float bottom = lowerEdge - margin;
    const float heightOfRows = -bottom;
    _rows->setY(heightOfRows);  // the group's own origin is at its bottom
    setSize({0, _header->getSize().height + heightOfRows});
    Node* background = need(_header->getCsb(), "Panel_BG");
    const float upperEdge = background->position().y;
    background->setSize({background->size().width, upperEdge - bottom});
}
