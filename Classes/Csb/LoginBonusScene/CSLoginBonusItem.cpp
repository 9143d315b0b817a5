#include "Csb/LoginBonusScene/CSLoginBonusItem.h"
#include "engine/ui/Text.h"

using namespace engine;

// The layout's animations for the special item, for the item of a usual day, and for money
static constexpr const char* specialLook = "login_01";
static constexpr const char* plainLook = "login_02";
static constexpr const char* moneyLook = "login_03";

// Shows the item of one day.
bool CSLoginBonusItem::init() {
    CSRewardItem::init();
    initUIByType(_day.item_type, _day.param, _day.item, _day.item.clothes);
    playAnimation(_day.item_type == GoodsCode::money ? moneyLook : plainLook);
    setCompleteUI(_day.isEarned);  // puts a stamp on an item that the player has received
    need<Text>(getDayLabel(), "Text_01")->setText(std::to_string(_day.day));
    return true;
}

void CSLoginBonusItem::setLimitedItemState() {
    for (Node* mark : {_newMark, _inUseMark, getDayLabel()}) mark->setVisible(false);
    playAnimation(specialLook);
}
