#include "Csb/LoginBonusScene/CSLoginBonusItem.h"
#include "SoundManager.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSLoginBonusItem::init() {
    CSMakeOverItem::init();
    initUIByType(_day.item_type, _day.param, _day.item, _day.item.clothes);
    setCompleteUI(_day.isEarned);
    _label = make<SimpleCsb>("login_GET.csb");
    getAll()->addChild(_label);
    need<Text>(_label->getCsb(), "Day_BG/Text_01")->setText(std::to_string(_day.day));
    return true;
}

void CSLoginBonusItem::playGetAnimation(Ended ended) {
    SoundManager::getInstance()->playEffect("c56bd990cc68cb615857cb6f88519939d4e4a08c.png");
    _label->playAnimation("in", false, std::move(ended));
}
