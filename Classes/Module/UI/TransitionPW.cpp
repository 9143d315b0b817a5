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
    // One for each Type, in the same order.
    {"cut.csb", Sound::cover, ""},           {"cut_brack.csb", Sound::coverSoft, ""},
    {"cut_white.csb", Sound::coverSoft, ""}, {"cut_snerk.csb", Sound::coverSoft, "31_24"},
    {"cut_Q.csb", Sound::coverSoft, ""},
};
const CutIn& cutInOf(TransitionPW::Type type) { return cutIns[static_cast<int>(type)]; }

}  // namespace

TransitionPW::TransitionPW(Type type, Scene* incoming, bool withSound, float holdTime)
    : TransitionScene(incoming), _type(type), _withSound(withSound), _holdTime(holdTime) {}

const char* TransitionPW::layoutOf(Type type) { return cutInOf(type).layout; }

// A change to another screen begins, behind an animated picture, the cut-in.
void TransitionPW::onEnter() {
    TransitionScene::onEnter();
    incoming()->setVisible(false);
    _cutIn = make<SimpleCsb>(layoutOf(_type));
    _cutIn->setX((size().width - _cutIn->getSize().width) / 2);
    addChild(_cutIn);
    if (_withSound) {
        sounds()->playEffect(cutInOf(_type).effect);
        const std::string voice = cutInOf(_type).voice;
        if (!voice.empty()) sounds()->playVoice(voice);
    }
    cover();
}

// The old screen disappears behind the cut-in, an animated picture.
void TransitionPW::cover() {
    const bool hasAnimation = !_in.empty();
    if (hasAnimation) {
        _cutIn->playAnimation(_in, [this] { waitAndUncover(); });
    } else {
        _cutIn->gotoStartFrameAndPause(_out);  // in the first frame of `_out`, the cut-in covers the whole screen
        waitAndUncover();
    }
}

// The cut-in now covers the screen. It stays for the hold time, and until the new scene's pictures are ready: else the
// animation `_out`, which uncovers the scene, would stutter. Without this animation, the scene appears at once.
void TransitionPW::waitAndUncover() {
    const bool hasAnimation = !_out.empty();
    if (!hasAnimation)
        uncover();
    else if (_holdTime <= 0)
        uncoverWhenPicturesAreReady();
    else
        scheduleOnce(this, "SCHEDULE_ONCE_DELAY_ANIMATION", _holdTime, [this] { uncoverWhenPicturesAreReady(); });
}

// The cut-in covers the screen until the new screen's pictures are decoded, but no longer than the timeout. Else the
// animation that takes it away would stop halfway on a slow phone.
void TransitionPW::uncoverWhenPicturesAreReady() {
    constexpr const char* timer = "decoding";
    constexpr float timeout = 1;
    if (arePicturesDecoded()) {
        uncover();
        return;
    }
    schedule(this, timer, [this, secondsLeft = timeout](float seconds) mutable {
        secondsLeft -= seconds;
        if (secondsLeft > 0 && !arePicturesDecoded()) return;
        unschedule(this, timer);
        uncover();
    });
}

// Called while the cut-in covers the screen. `_out` is the animation that takes it away.
void TransitionPW::uncover() {
    incoming()->setVisible(true);
    if (outgoing()) outgoing()->setVisible(false);
    if (_out.empty())
        finish();
    else
        _cutIn->playAnimation(_out, [this] { finish(); });
}
