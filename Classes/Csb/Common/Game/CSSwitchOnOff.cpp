#include "Csb/Common/Game/CSSwitchOnOff.h"
#include "engine/base/Frame.h"
#include "engine/draw/Sprite.h"

using namespace engine;

bool CSSwitchOnOff::init() {
    BaseCsb::init();
    need(getCsb(), "text_auto")->setVisible(false);
    addButton("//btn_switch", [this] { setOnOff(!_isOn, /*animate=*/true, [this] { notify(onTap, _isOn); }); });
    return true;
}

// Writes on the switch what it is for, "auto" or "speed up". Called only once, when the switch is made. The layout's
// own text stays hidden, and only marks the place.
void CSSwitchOnOff::setTextSprite(SwitchType type) {
    loadSpriteSheet("sprite_dungeon.plist");
    Node* placeholder = need(getCsb(), "text_auto");
    auto* text = make<Sprite>(type == SwitchType::Auto ? "images/switch_auto.png" : "images/switch_speedup.png");
    if (!text) return;
    text->setAnchor(placeholder->anchor());
    text->setPosition(placeholder->position());
    getCsb()->addChild(text);
}

void CSSwitchOnOff::initOnOff(bool on) { setOnOff(on, /*animate=*/false); }

void CSSwitchOnOff::setOnOff(bool on, bool animate, Ended ended) {
    if (_isAnimating) return;
    const bool hasChanged = _isOn != on;
    _isOn = on;
    if (animate && hasChanged) {
        _isAnimating = true;
        playAnimation(on ? "turnOn" : "turnOff", [this, ended] { onAnimationEnded(ended); });
    } else {
        gotoEndFrameAndPause(on ? "on" : "off");
        onAnimationEnded(ended);
    }
}

void CSSwitchOnOff::onAnimationEnded(const Ended& ended) {
    _isAnimating = false;
    if (ended) post(whileAlive(this, ended));
}
