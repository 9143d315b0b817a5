#include "Csb/Common/Party/CMCharaBlink.h"
#include "Utils/MathUtil.h"
#include "engine/base/Clock.h"

using namespace engine;

static float drawTimeUntilBlink() {
    SeparateRandomness separate;
    return PWUtils::MathUtil::getRandomReal(3.f, 8.f);
}

CMCharaBlink::CMCharaBlink(const std::string& figure, Node* eyes)
    : BaseCsb(eyesOf(figure), eyes), _untilBlink(drawTimeUntilBlink()) {}

void CMCharaBlink::startBlink() {
    gotoEndFrameAndPause("pachi");
    setUpdating(true);
}

void CMCharaBlink::stopBlink() {
    setUpdating(false);
    gotoEndFrameAndPause("pachi");
}

void CMCharaBlink::update(float seconds) {
    _untilBlink -= seconds;
    if (_untilBlink >= 0) return;
    playAnimation("pachi");
    _untilBlink = drawTimeUntilBlink();
}
