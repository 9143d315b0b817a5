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

// Puts a picture of the caption in the place of the layout's placeholder.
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

// Turns the switch on or off. `ended` is called one frame after the switch has arrived, or in the next frame if there
// is nothing to animate. While the switch still moves, further calls and taps are ignored.
void CSSwitchOnOff::setOnOff(bool on, bool animate, Ended ended) {
    if (_isAnimating) return;
    auto callEndedInNextFrame = [this, ended = std::move(ended)] {
        if (ended) post(whileAlive(this, ended));
    };
    const bool hasChanged = _isOn != on;
    _isOn = on;
    if (animate && hasChanged) {
        auto arrived = [this, callEndedInNextFrame] {
            _isAnimating = false;
            callEndedInNextFrame();
        };
        _isAnimating = true;
        playAnimation(on ? "turnOn" : "turnOff", arrived);
    } else {
        gotoEndFrameAndPause(on ? "on" : "off");
        callEndedInNextFrame();
    }
}
