#include "Csb/RoomScene/CSPopupRCPresent.h"
#include "Csb/Common/Game/CSIconTap.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

// A character who visits the player's room has brought this present.
bool CSPopupRCPresent::init() {
    BasePopup::init();
    need<Particles>(getCsb(), "Particle_star")->stop();  // the stars fly later, in show()
    need<Sprite>(getCsb(), "item_node/IMG")->setPicture(_present.image);
    auto* name = need<Text>(getCsb(), "node_text/Text_01");
    auto* description = need<Text>(getCsb(), "node_text/Text_02");
    name->setText(_present.name);
    description->setText(_present.description);
    need(getCsb(), "node_icon_tap")->setVisible(false);  // until the animation has ended
    return true;
}

void CSPopupRCPresent::show(std::function<void()> shown) {
    constexpr int boxGlitters = 50, starsFly = 125, presentIsVisible = 150;  // frames of the animation
    fireAfterFrameCount(boxGlitters, [] { sounds()->playEffect(Sound::shine); });
    fireAfterFrameCount(starsFly, [this] { need<Particles>(getCsb(), "Particle_star")->restart(); });
    fireAfterFrameCount(presentIsVisible, [] { sounds()->playEffect(Sound::reward); });
    BasePopup::show([this, shown = std::move(shown)] {
        enableTap();
        if (shown) shown();
    });
}

// The first tap accepts the present.
void CSPopupRCPresent::enableTap() {
    Node* tapIcon = need(getCsb(), "node_icon_tap");
    tapIcon->setVisible(true);
    addPart<CSIconTap>(this, tapIcon)->show();
    need<Widget>(getCsb(), "collision_BG")->setTouchFunction([this](Widget*, TouchPhase phase) {
        if (phase != TouchPhase::Ended) return;
        const auto callback = std::exchange(onTap, nullptr);
        notify(callback);
    });
}
