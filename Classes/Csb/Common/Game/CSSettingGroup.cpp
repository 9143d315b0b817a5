#include "Csb/Common/Game/CSSettingGroup.h"
#include "Csb/Common/Game/CSSwitchTandy.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSSettingGroup::init() {
    _content = make<Node>();
    addChild(_content);
    _title = make<SimpleCsb>("menu_setting_list_06.csb");
    _content->addChild(_title);
    return true;
}

void CSSettingGroup::setLabelString(const std::string& title) {
    need<Text>(_title->getCsb(), "Text_01")->setText(title);
}

// Adds a row below the others, with a line between them. The row has a switch for one of the player's settings.
void CSSettingGroup::addItem(const std::string& label, bool* value) {
    auto* row = make<SimpleCsb>("menu_setting_list_07.csb");
    need<Text>(row->getCsb(), "Text_01")->setText(label);
    addPart<CSSwitchTandy>(row, need(row->getCsb(), "node_setting_switch_01"), value);  // a tap changes `*value`
    const float heightOfRowsAbove = _rowsHeight;
    _rowsHeight += row->getSize().height;
    row->setY(-_rowsHeight);  // the row's lower edge; the first row begins at 0, below the group's title
    _content->addChild(row);
    const bool isFirst = heightOfRowsAbove == 0;
    if (!isFirst) {
        auto* separator = make<SimpleCsb>("menu_setting_list_08.csb");
        separator->setY(-heightOfRowsAbove);
        _content->addChild(separator);
    }
    fitToRows();
}

// Called for each new row. The group grows with its rows, and so does the card behind them and the title.
void CSSettingGroup::fitToRows() {
    constexpr float margin = 20;
    const float heightBelowTitle = _rowsHeight + margin;
    Node* background = need(_title->getCsb(), "Panel_BG");
    const float heightBehindTitle = background->position().y;  // from the title's lower edge to the background's top
    background->setSize({background->size().width, heightBehindTitle + heightBelowTitle});
    setSize({0, _title->getSize().height + heightBelowTitle});  // the list only needs the height
    // In `_content`, the title stands on the line y = 0, and the rows hang below it. So `_content` moves up, until the
    // last row is above the group's lower edge, too.
    _content->setY(heightBelowTitle);
}
