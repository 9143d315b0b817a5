#include "Csb/Common/Room/CSRewardItem.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSRewardItem::init() {
    constexpr Color yellow{255, 252, 0};
    CSMakeOverItem::init();
    for (const char* text : {"node_interior_Text/Text_01", "node_interior_Text/Text_X"})
        need<Text>(getAll(), text)->setTextColor(yellow);
    _label = make<SimpleCsb>("login_GET.csb");
    getCsb()->addChild(_label);
    return true;
}

void CSRewardItem::playGetAnimation(Ended ended) {
    sounds()->playEffect(Sound::stamp);
    _label->playAnimation("in", false, std::move(ended));
}
