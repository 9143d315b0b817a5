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

void CSSettingGroup::addItem(const std::string& label, bool* value) {
    auto* row = make<SimpleCsb>("menu_setting_list_07.csb");
    need<Text>(row->getCsb(), "Text_01")->setText(label);
    addPart<CSSwitchTandy>(row, need(row->getCsb(), "node_setting_switch_01"), value);
    const float heightOfRowsAbove = _rowsHeight;
    _rowsHeight += row->getSize().height;
    row->setY(-_rowsHeight);
    _content->addChild(row);
    const bool isFirst = heightOfRowsAbove == 0;
    if (!isFirst) {
        auto* separator = make<SimpleCsb>("menu_setting_list_08.csb");
        separator->setY(-heightOfRowsAbove);
        _content->addChild(separator);
    }
    fitToRows();
}

// Called for each new row of settings. The card behind the title is also the background of the rows, so it grows
// downwards with each of them.
void CSSettingGroup::fitToRows() {
    constexpr float margin = 20;
    const float heightBelowTitle = _rowsHeight + margin;
    Node* background = need(_title->getCsb(), "Panel_BG");
    // The card is placed by its upper edge, so its y is the height of the part behind the title.
    const float heightBehindTitle = background->position().y;
    background->setSize({background->size().width, heightBehindTitle + heightBelowTitle});
    setSize({0, _title->getSize().height + heightBelowTitle});  // the list only needs the height
    // The origin of `_content` is between the title and the rows, so it has to be above the group's lower edge.
    _content->setY(heightBelowTitle);
}
