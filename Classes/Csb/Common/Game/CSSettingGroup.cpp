#include "Csb/Common/Game/CSSettingGroup.h"
#include "Csb/Common/Game/CSSwitchTandy.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSSettingGroup::init() {
    _rows = make<Node>();
    addChild(_rows);
    _titleBar = make<SimpleCsb>("menu_setting_list_06.csb");
    _rows->addChild(_titleBar);
    return true;
}

void CSSettingGroup::setLabelString(const std::string& title) {
    need<Text>(_titleBar->getCsb(), "Text_01")->setText(title);
}

// Adds a row below the previous ones, with a switch that changes `value`. A line separates the row from the one above.
void CSSettingGroup::addItem(const std::string& label, bool* value) {
    auto* row = make<SimpleCsb>("menu_setting_list_07.csb");
    need<Text>(row->getCsb(), "Text_01")->setText(label);
    addPart<CSSwitchTandy>(row, need(row->getCsb(), "node_setting_switch_01"), value);
    const float upperEdge = _lowerEdge;
    _lowerEdge -= row->getSize().height;
    row->setY(_lowerEdge);
    _rows->addChild(row);
    const bool isFirst = upperEdge == 0;
    if (!isFirst) {
        auto* separator = make<SimpleCsb>("menu_setting_list_08.csb");
        separator->setY(upperEdge);
        _rows->addChild(separator);
    }
    fitToRows();
}

// Makes the group and its background as high as the title, the rows and a margin below them.
void CSSettingGroup::fitToRows() {
    constexpr float margin = 20;
    // All of these count from the title's lower edge, like the rows.
    Node* background = need(_titleBar->getCsb(), "Panel_BG");
    const float top = _titleBar->getSize().height, topOfBackground = background->position().y;
    const float bottom = _lowerEdge - margin;
    background->setSize({background->size().width, topOfBackground - bottom});
    setSize({0, top - bottom});  // the list of settings only needs the height
    _rows->setY(-bottom);        // puts the bottom at the lower edge of the group
}
