#include "Csb/LoginBonusScene/CSLoginBonusItem.h"
#include "engine/ui/Text.h"

using namespace engine;

static constexpr const char* specialLook = "login_01";
static constexpr const char* plainLook = "login_02";
static constexpr const char* moneyLook = "login_03";

bool CSLoginBonusItem::init() {
    CSRewardItem::init();
    // Depending on its type, a day brings a room item, clothes, or `param` pieces of something, such as tickets.
    initUIByType(_day.item_type, _day.param, _day.item, _day.item.clothes);
    playAnimation(_day.item_type == GoodsCode::money ? moneyLook : plainLook);
    setCompleteUI(_day.isEarned);
    need<Text>(getDayLabel(), "Text_01")->setText(std::to_string(_day.day));
    return true;
}

void CSLoginBonusItem::setLimitedItemState() {
    for (Node* mark : {_newMark, _inUseMark, getDayLabel()}) mark->setVisible(false);
    playAnimation(specialLook);
}
