#include "Csb/Common/Shop/CSBonusItem.h"
#include "Csb/Common/Game/CSItemPanel.h"
#include "engine/ui/Text.h"

using namespace engine;

// Shows one reward: its name, a description, and its picture with the amount.
bool CSBonusItem::init() {
    BaseCsb::init();
    auto* name = need<Text>(getCsb(), "Text_01");
    auto* description = need<Text>(getCsb(), "Text_02");
    name->setText(_item.displayName);
    description->setText(_item.text);
    auto* cell = addPart<CSItemPanel>(this, need(getCsb(), "node_room_furniture"));
    cell->initUIByType(_item.item_type, /*count=*/_item.param, _item, _item.clothes);
    return true;
}
