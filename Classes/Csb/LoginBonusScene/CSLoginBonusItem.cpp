#include "Csb/LoginBonusScene/CSLoginBonusItem.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/ui/Text.h"

using namespace engine;

static constexpr const char *specialLook = "login_01", *plainLook = "login_02", *moneyLook = "login_03";

bool CSLoginBonusItem::init() {
    constexpr Color yellow{255, 252, 0};
    CSMakeOverItem::init();
    initUIByType(_day.item_type, _day.param, _day.item, _day.item.clothes);
    playAnimation(_day.item_type == "M" ? moneyLook : plainLook);
    for (const char* text : {"node_interior_Text/Text_01", "node_interior_Text/Text_X"})
        need<Text>(getAll(), text)->setTextColor(yellow);
    setCompleteUI(_day.isEarned);
    _label = make<SimpleCsb>("login_GET.csb");
    getAll()->addChild(_label);
    need<Text>(_label->getCsb(), "Day_BG/Text_01")->setText(std::to_string(_day.day));
    return true;
}

void CSLoginBonusItem::setLimitedItemState() {
    for (Node* mark : {_new, _placement, _label->getCsb()}) mark->setVisible(false);
    playAnimation(specialLook);
}

void CSLoginBonusItem::playGetAnimation(Ended ended) {
    sounds()->playEffect(Sound::stamp);
    _label->playAnimation("in", false, std::move(ended));
}
