#include "Csb/Common/Party/CMCharaBlink.h"
#include "Utils/MathUtil.h"
#include "engine/base/Clock.h"

using namespace engine;

static float drawTimeUntilBlink() {
    SeparateRandomness separate;  // so that the number of blinks does not change what the dice show
    return PWUtils::MathUtil::getRandomReal(3.f, 8.f);
}

CMCharaBlink::CMCharaBlink(const std::string& figureLayout, Node* eyes)
    : BaseCsb(eyesOf(figureLayout), eyes), _secondsUntilBlink(drawTimeUntilBlink()) {}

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
    _secondsUntilBlink = drawTimeUntilBlink();
}
