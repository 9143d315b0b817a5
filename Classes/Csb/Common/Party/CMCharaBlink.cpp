#include "Csb/Common/Party/CMCharaBlink.h"
#include "Utils/MathUtil.h"
#include "engine/base/Clock.h"

using namespace engine;

static float chooseSecondsUntilBlink() {
    ScopedRandomSequence ownSequence;  // else a blink would change what the dice show next
    return PWUtils::MathUtil::getRandomReal(3.f, 8.f);
}

CMCharaBlink::CMCharaBlink(const std::string& figureLayout, Node* eyes)
    : BaseCsb(eyeLayoutOf(figureLayout), eyes), _secondsUntilBlink(chooseSecondsUntilBlink()) {}

void CMCharaBlink::startBlink() {
    gotoEndFrameAndPause("pachi");
    setUpdating(true);
}

void CMCharaBlink::stopBlink() {
    setUpdating(false);
    gotoEndFrameAndPause("pachi");
}

void CMCharaBlink::update(float seconds) {
    _secondsUntilBlink -= seconds;
    if (_secondsUntilBlink >= 0) return;
    playAnimation("pachi");
    _secondsUntilBlink = chooseSecondsUntilBlink();
}
