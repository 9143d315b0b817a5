#include "Csb/Common/Shop/CSBonusItem.h"
#include "Csb/Common/Game/CSItemPanel.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSBonusItem::init() {
    BaseCsb::init();
    need<Text>(getCsb(), "Text_01")->setText(_item.displayName);
    need<Text>(getCsb(), "Text_02")->setText(_item.text);
    auto* cell = addPart<CSItemPanel>(this, need(getCsb(), "node_room_furniture"));
    cell->initUIByType(_item.item_type, _item.param, _item, _item.clothes);
    return true;
}
