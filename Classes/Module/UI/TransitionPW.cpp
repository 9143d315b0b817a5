#include "Module/UI/TransitionPW.h"
#include "Module/UI/SimpleCsb.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/base/Frame.h"
#include "engine/draw/Texture.h"

using namespace engine;

namespace {

struct CutIn {
    const char *layout, *effect, *voice;
};
constexpr CutIn cutIns[] = {
    {"cut.csb", Sound::cover, ""},           {"cut_brack.csb", Sound::coverSoft, ""},
    {"cut_white.csb", Sound::coverSoft, ""}, {"cut_snerk.csb", Sound::coverSoft, "31_24"},
    {"cut_Q.csb", Sound::coverSoft, ""},
};
const CutIn& cutInOf(TransitionPW::Type type) { return cutIns[static_cast<int>(type)]; }

}  // namespace

TransitionPW::TransitionPW(Type type, Scene* incoming, bool withSound, float holdTime)
    : TransitionScene(incoming), _type(type), _withSound(withSound), _holdTime(holdTime) {}

const char* TransitionPW::layoutOf(Type type) { return cutInOf(type).layout; }

void TransitionPW::onEnter() {
    TransitionScene::onEnter();
    incoming()->setVisible(false);
    _cutIn = make<SimpleCsb>(layoutOf(_type));
    _cutIn->setX((size().width - _cutIn->getSize().width) / 2);
    addChild(_cutIn);
    if (_withSound) {
        sounds()->playEffect(cutInOf(_type).effect);
        if (*cutInOf(_type).voice) sounds()->playVoice(cutInOf(_type).voice);
    }
    close();
}

void TransitionPW::close() {
    if (!_in.empty()) return _cutIn->playAnimation(_in, false, [this] { hold(); });
    _cutIn->gotoStartFrameAndPause(_out);
    hold();
}

void TransitionPW::hold() {
    if (_out.empty()) return open();
    if (_holdTime <= 0) return openWhenDecoded();
    scheduleOnce(this, "SCHEDULE_ONCE_DELAY_ANIMATION", _holdTime, [this] { openWhenDecoded(); });
}

// The first frame that shows a picture waits until it is decoded. On a slow phone, the cut-in would stop halfway, so it
// stays closed instead, but not for long: a busy worker must not keep the player here.
void TransitionPW::openWhenDecoded() {
    if (arePicturesDecoded()) return open();
    constexpr const char* key = "decoding";
    schedule(this, key, [this, secondsLeft = 0.3f](float seconds) mutable {
        secondsLeft -= seconds;
        if (secondsLeft > 0 && !arePicturesDecoded()) return;
        unschedule(this, key);
        open();
    });
}

void TransitionPW::open() {
    incoming()->setVisible(true);
    if (outgoing()) outgoing()->setVisible(false);
    if (_out.empty()) return finish();
    _cutIn->playAnimation(_out, false, [this] { finish(); });
}
