#include "Csb/LoginBonusScene/CSLoginBonusItem.h"
#include "engine/ui/Text.h"

using namespace engine;

static constexpr const char* specialLook = "login_01";
static constexpr const char* plainLook = "login_02";
static constexpr const char* moneyLook = "login_03";

// Shows what the player receives on one day of the login bonus.
bool CSLoginBonusItem::init() {
    CSRewardItem::init();
    // A day brings a number of tickets or the like (`param`), something for the rooms, or clothes. Of these three
    // arguments, only the one that fits the type is used.
    initUIByType(_day.item_type, _day.param, _day.item, _day.item.clothes);
    playAnimation(_day.item_type == GoodsCode::money ? moneyLook : plainLook);
    setCompleteUI(_day.isEarned);  // puts a stamp on what the player has received
    need<Text>(getDayLabel(), "Text_01")->setText(std::to_string(_day.day));
    return true;
}

void CSLoginBonusItem::setLimitedItemState() {
    for (Node* mark : {_newMark, _inUseMark, getDayLabel()}) mark->setVisible(false);
    playAnimation(specialLook);
}
