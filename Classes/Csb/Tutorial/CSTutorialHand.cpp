#include "Csb/Tutorial/CSTutorialHand.h"
#include "engine/draw/Particles.h"
#include "engine/scene/Action.h"

using namespace engine;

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

// onTapRepeated() adds sparks to each tap except the first.
void CSTutorialHand::playTapAnimation() {
    removeHoldIconIfNeeded();
    constexpr float sparkSeconds = 0.5f;
    _sparks->setDuration(sparkSeconds);
    playAnimation(tapAnimation, /*loop=*/true, [this] { onTapRepeated(); });
}

void CSTutorialHand::onTapRepeated() {
    constexpr int framesUntilFingerIsDown = 6;
    fireAfterFrameCount(framesUntilFingerIsDown, [this] { _sparks->restart(); });
}

// Shows the player again and again how to drag something. `secondsToWait`: for things that have to be held for a moment
// before they can be dragged.
void CSTutorialHand::playDragAnimation(float seconds, float secondsToWait, Vec2 distance) {
    constexpr float fingerSeconds = 0.5f;  // in which the finger goes down or up
    removeHoldIconIfNeeded();
    gotoStartFrameAndPause(fingerDownAnimation);  // the hand is invisible in this frame
    IntervalAction* returnToStart = place(position());
    IntervalAction* putFingerDown = sequence({call([this] { startDragAnimation(); }), delay(fingerSeconds)});
    IntervalAction* liftFinger = sequence({call([this] { stopDragAnimation(); }), delay(fingerSeconds)});
    run(repeatForever(
        sequence({returnToStart, putFingerDown, delay(secondsToWait), moveBy(seconds, distance), liftFinger})));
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

void CSTutorialHand::playStrokeAnimation(float seconds, Vec2 distance) {
    removeHoldIconIfNeeded();
    run(repeatForever(sequence({moveBy(seconds, distance), moveBy(seconds, Vec2{} - distance)})));
}

// This icon tells the player to hold the finger down before moving it.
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
