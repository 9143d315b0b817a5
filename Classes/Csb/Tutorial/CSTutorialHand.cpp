#include "Csb/Tutorial/CSTutorialHand.h"
#include "engine/draw/Particles.h"
#include "engine/scene/Action.h"

using namespace engine;

// The layout's animations
static constexpr const char* tapAnimation = "01";
static constexpr const char* fingerDownAnimation = "02";
static constexpr const char* fingerUpAnimation = "03";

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
    auto sparkWhenFingerIsDown = [this] { fireAfterFrameCount(6, [this] { _sparks->restart(); }); };
    playAnimation(tapAnimation, true, sparkWhenFingerIsDown);
}

void CSTutorialHand::playDragAnimation(float duration, float wait, Vec2 distance) {
    constexpr float fingerSeconds = 0.5f;  // how long the finger takes to go down, and to lift
    removeHoldIconIfNeeded();
    gotoStartFrameAndPause(fingerDownAnimation);  // still invisible in this frame; the actions begin in the next one
    auto putDown = [this] { startDragAnimation(); };
    auto lift = [this] { stopDragAnimation(); };
    run(repeatForever(sequence({place(position()), call(putDown), delay(fingerSeconds), delay(wait),
                                moveBy(duration, distance), call(lift), delay(fingerSeconds)})));
}

void CSTutorialHand::startDragAnimation() {
    constexpr float untilStopped = -1;
    _sparks->setDuration(untilStopped);
    _sparks->restart();
    playAnimation(fingerDownAnimation);
}

void CSTutorialHand::stopDragAnimation() {
    _sparks->stop();
    playAnimation(fingerUpAnimation);
}

void CSTutorialHand::playStrokeAnimation(float duration, Vec2 distance) {
    removeHoldIconIfNeeded();
    run(repeatForever(sequence({moveBy(duration, distance), moveBy(duration, Vec2{} - distance)})));
}

void CSTutorialHand::showHoldIcon() {
    if (!_holdIcon) {
        Node* iconNode = need(getCsb(), "Dice_flick_1/node_tutorial_hand_T");
        _holdIcon = addPart<SimpleCsb>(this, iconNode, "tutorial_hand_T.csb");
    }
    _holdIcon->getCsb()->setVisible(true);
    _holdIcon->playAnimation("in");
}

void CSTutorialHand::removeHoldIconIfNeeded() {
    if (!_holdIcon) return;
    _holdIcon->leave("out");
    _holdIcon = nullptr;
}
