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

void CSSettingGroup::addItem(const std::string& label, bool* value) {
    constexpr float overlap = 30, separatorOverlap = 10;
    auto *row = make<SimpleCsb>("menu_setting_list_07.csb"), *separator = make<SimpleCsb>("menu_setting_list_08.csb");
    need<Text>(row->getCsb(), "Text_01")->setText(label);
    addPart<CSSwitchTandy>(row, need(row->getCsb(), "node_setting_switch_01"), value);
    _rows->addChild(row);
    _rows->addChild(separator);

    float header = _header->getSize().height, line = separator->getSize().height;
    float y = -(header + static_cast<float>(_count++) * (row->getSize().height + line - overlap));
    float bottom = y - (line - separatorOverlap);
    row->setY(y);
    separator->setY(bottom);
    _rows->setY(-bottom);  // the last line rests on the group's lower edge
    setSize({0, header - bottom});
    Node* card = need(_header->getCsb(), "Panel_BG");
    card->setSize({card->size().width, card->position().y - bottom});
}
