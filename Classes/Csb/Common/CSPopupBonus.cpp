#include "Csb/Common/CSPopupBonus.h"
#include "Csb/Common/CSMakeOverItem.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSBonusItem::init() {
    BaseCsb::init();
    setSize(getSize());
    need<Text>(getCsb(), "Text_01")->setText(_item.displayName);
    auto* cell = addPart<CSItemPanel>(this, need(getCsb(), "node_room_furniture"));
    cell->initUIByType(_item.item_type, _item.param, _item, _item.clothes);
    return true;
}

void CSPopupBonusBase::addBtnEvent() {
    addButton(0, getCsb(), "//btn_close", [this] { hide(onClose); });
}

bool CSPopupBonus::init() {
    CSPopupBonusBase::init();
    if (!_text.empty()) need<Text>(getCsb(), "Goal_popup_BG/Text_02")->setText(_text);
    for (const BonusItemDTO& item : _items) getList()->append(make<CSBonusItem>(item));
    return true;
}
