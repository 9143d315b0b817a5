#include "Csb/Common/Game/CSSwitchOnOff.h"
#include "engine/base/Frame.h"
#include "engine/draw/Sprite.h"

using namespace engine;

bool CSSwitchOnOff::init() {
    BaseCsb::init();
    need(getCsb(), "text_auto")->setVisible(false);
    addButton("//btn_switch", [this] { setOnOff(!_on, true, [this] { notify(onTap, _on); }); });
    return true;
}

void CSSwitchOnOff::setTextSprite(SwitchType type) {
    loadSpriteSheet("sprite_dungeon.plist");
    Node* place = need(getCsb(), "text_auto");
    auto* text = make<Sprite>(type == SwitchType::Auto ? "images/switch_auto.png" : "images/switch_speedup.png");
    if (!text) return;
    text->setAnchor(place->anchor());
    text->setPosition(place->position());
    getCsb()->addChild(text);
}

void CSSwitchOnOff::initOnOff(bool on) { setOnOff(on, false); }

void CSSwitchOnOff::setOnOff(bool on, bool animate, Ended ended) {
    if (_turning) return;
    auto tell = [this, ended = std::move(ended)] {
        if (ended) post(whileAlive(this, ended));
    };
    bool turns = animate && std::exchange(_on, on) != on;
    _on = on;
    if (!turns) {
        gotoEndFrameAndPause(on ? "on" : "off");
        return tell();
    }
    _turning = true;
    playAnimation(on ? "turnOn" : "turnOff", false, [this, tell] {
        _turning = false;
        tell();
    });
}
