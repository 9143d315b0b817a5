#include "Csb/Common/Room/CSRewardItem.h"
#include "SoundManager.h"
#include "Sounds.h"

using namespace engine;

bool CSRewardItem::init() {
    CSMakeOverItem::init();
    markAsReward();
    _label = make<SimpleCsb>("login_GET.csb");
    getCsb()->addChild(_label);
    return true;
}

void CSRewardItem::playGetAnimation(Ended ended) {
    sounds()->playEffect(Sound::stamp);
    _label->playAnimation("in", false, std::move(ended));
}
