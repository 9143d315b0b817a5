#include "Csb/RoomScene/CSPopupRCPresent.h"
#include "Csb/Common/Game/CSIconTap.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSPopupRCPresent::init() {
    BasePopup::init();
    need<Particles>(getCsb(), "Particle_star")->stop();
    need<Sprite>(getCsb(), "item_node/IMG")->setPicture(_present.image);
    need<Text>(getCsb(), "node_text/Text_01")->setText(_present.name);
    need<Text>(getCsb(), "node_text/Text_02")->setText(_present.description);
    need(getCsb(), "node_icon_tap")->setVisible(false);
    return true;
}

void CSPopupRCPresent::show(std::function<void()> shown) {
    auto playEffect = [](const char* sound) { return [sound] { sounds()->playEffect(sound); }; };
    fireAfterFrameCount(50, playEffect(Sound::shine));
    fireAfterFrameCount(125, [this] { need<Particles>(getCsb(), "Particle_star")->restart(); });
    fireAfterFrameCount(150, playEffect(Sound::reward));
    BasePopup::show([this, shown = std::move(shown)] {
        need(getCsb(), "node_icon_tap")->setVisible(true);
        addPart<CSIconTap>(this, need(getCsb(), "node_icon_tap"))->show();
        need<Widget>(getCsb(), "collision_BG")->onTouch([this](Widget*, TouchPhase phase) {
            if (phase != TouchPhase::Ended) return;
            notify(std::exchange(onTap, {}));
        });
        if (shown) shown();
    });
}
