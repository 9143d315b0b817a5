#include "Csb/RoomScene/CSPopupRCPresent.h"
#include "Csb/Common/Game/CSIconTap.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

// Shows a visitor's present, with its name and description.
bool CSPopupRCPresent::init() {
    BasePopup::init();
    need<Particles>(getCsb(), "Particle_star")->stop();  // the stars fly later, in show()
    need<Sprite>(getCsb(), "item_node/IMG")->setPicture(_present.image);
    auto* name = need<Text>(getCsb(), "node_text/Text_01");
    auto* description = need<Text>(getCsb(), "node_text/Text_02");
    name->setText(_present.name);
    description->setText(_present.description);
    need(getCsb(), "node_icon_tap")->setVisible(false);  // this icon prompts the player to tap, after the animation
    return true;
}

// Plays the layout's animation with its sounds and stars. Then a tap accepts the present.
void CSPopupRCPresent::show(std::function<void()> shown) {
    // The numbers of the frames in which the box glitters, the stars fly, and the present is visible
    constexpr int boxGlitters = 50, starsFly = 125, presentIsVisible = 150;
    fireAfterFrameCount(boxGlitters, [] { sounds()->playEffect(Sound::shine); });
    fireAfterFrameCount(starsFly, [this] { need<Particles>(getCsb(), "Particle_star")->restart(); });
    fireAfterFrameCount(presentIsVisible, [] { sounds()->playEffect(Sound::reward); });
    BasePopup::show([this, shown = std::move(shown)] {
        enableTap();
        if (shown) shown();
    });
}

// Called when the present is visible. An icon prompts the player to tap, and the first tap accepts the present.
void CSPopupRCPresent::enableTap() {
    Node* tapIcon = need(getCsb(), "node_icon_tap");
    tapIcon->setVisible(true);
    addPart<CSIconTap>(this, tapIcon)->show();
    need<Widget>(getCsb(), "collision_BG")->setTouchFunction([this](Widget*, TouchPhase phase) {
        if (phase != TouchPhase::Ended) return;
        const auto callback = std::exchange(onTap, nullptr);  // removes the callback, so that a second tap does nothing
        notify(callback);
    });
}
