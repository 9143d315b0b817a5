#include "Csb/Common/Room/CSRewardItem.h"
#include "SoundManager.h"
#include "Sounds.h"

using namespace engine;

bool CSRewardItem::init() {
    CSMakeOverItem::init();
    colorAmountYellow();
    _stampAndDay = make<SimpleCsb>("login_GET.csb");
    getCsb()->addChild(_stampAndDay);
    return true;
}

void CSRewardItem::playGetAnimation(Ended ended) {
    sounds()->playEffect(Sound::stamp);
    _stampAndDay->playAnimation("in", std::move(ended));
}
