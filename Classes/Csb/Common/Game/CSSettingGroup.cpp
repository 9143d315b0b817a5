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
    const float rowHeight = row->getSize().height;
    const float heightOfRowsAbove = static_cast<float>(_rowCount) * rowHeight;
    const float heightOfRows = heightOfRowsAbove + rowHeight;
    row->setY(-heightOfRows);  // y is 0 at the title's lower edge, and counts upwards
    _rows->addChild(row);
    const bool isFirst = _rowCount == 0;
    if (!isFirst) {
        auto* separator = make<SimpleCsb>("menu_setting_list_08.csb");
        separator->setY(-heightOfRowsAbove);
        _rows->addChild(separator);
    }
    ++_rowCount;
    resizeToRows(heightOfRows);
}

// Makes the group and its background as high as the title, the rows and a margin below them.
void CSSettingGroup::resizeToRows(float heightOfRows) {
    constexpr float margin = 20;
    const float heightBelowTitle = heightOfRows + margin;
    _rows->setY(heightBelowTitle);  // puts the title's lower edge at this height
    setSize({0, _titleBar->getSize().height + heightBelowTitle});
    Node* background = need(_titleBar->getCsb(), "Panel_BG");
    const float heightBehindTitle = background->position().y;  // the background's upper edge
    background->setSize({background->size().width, heightBehindTitle + heightBelowTitle});
}
