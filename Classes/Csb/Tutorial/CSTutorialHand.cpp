#include "Csb/Tutorial/CSTutorialHand.h"
#include "engine/draw/Particles.h"
#include "engine/scene/Action.h"

using namespace engine;

bool CSTutorialHand::init() {
    BaseCsb::init();
    _sparks = make<Particles>("particle/trajectory.plist");
    _sparks->stop();
    need(getCsb(), "node_P")->addChild(_sparks);
    return true;
}

void CSTutorialHand::turnOver() { setScale(-std::abs(scaleX()), scaleY()); }
void CSTutorialHand::turnUpsideDown() { setRotation(270); }

void CSTutorialHand::playTapAnimation() {
    removeHoldIconIfNeeded();
    _sparks->setDuration(0.5f);
    playAnimation("01", true, [this] { fireAfterFrameCount(6, [this] { _sparks->restart(); }); });
}

void CSTutorialHand::playDragAnimation(float duration, float wait, Vec2 way) {
    constexpr float pause = 0.5f;
    removeHoldIconIfNeeded();
    gotoStartFrameAndPause("02");  // unseen until the first drag begins, in the next frame
    run(repeatForever(sequence({place(position()), call([this] { startDragAnimation(); }), delay(pause), delay(wait),
                                moveBy(duration, way), call([this] { stopDragAnimation(); }), delay(pause)})));
}

void CSTutorialHand::startDragAnimation() {
    _sparks->setDuration(-1);
    _sparks->restart();
    playAnimation("02");
}

void CSTutorialHand::stopDragAnimation() {
    _sparks->stop();
    playAnimation("03");
}

void CSTutorialHand::playStrokeAnimation(float duration, Vec2 way) {
    removeHoldIconIfNeeded();
    run(repeatForever(sequence({moveBy(duration, way), moveBy(duration, Vec2{} - way)})));
}

void CSTutorialHand::showHoldIcon() {
    if (!_holdIcon)
        _holdIcon =
            addPart<SimpleCsb>(this, need(getCsb(), "Dice_flick_1/node_tutorial_hand_T"), "tutorial_hand_T.csb");
    _holdIcon->getCsb()->setVisible(true);
    _holdIcon->playAnimation("in");
}

void CSTutorialHand::removeHoldIconIfNeeded() {
    if (_holdIcon) std::exchange(_holdIcon, nullptr)->leave("out");
}
