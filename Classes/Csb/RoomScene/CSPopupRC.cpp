#include "Csb/RoomScene/CSPopupRC.h"
#include "Csb/Common/Album/CSPopupShare.h"
#include "Csb/Common/Story/CSCurtain.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Room/RoomService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Sprite.h"

using namespace engine;

bool CSPopupRC::init() {
    BasePopup::init();
    auto* stage = need<Widget>(getCsb(), "Goal_popup_BG/collision");
    need<Sprite>(stage, "BG")->setPicture(rooms()->getCurrentBgEntity(_roomId).image);
    stage->setTouchFunction([this](Widget* touched, TouchPhase phase) { onTouchStage(touched, phase); });
    return true;
}

void CSPopupRC::onEnterTransitionDidFinish() {
    BasePopup::onEnterTransitionDidFinish();
    listen(GameEvent::ownedChanged, [this] { closeIfVisitorHasLeft(); });
}

void CSPopupRC::setTapEnabled(bool enabled) {
    _isTapEnabled = enabled;
    closeIfVisitorHasLeft();
}

void CSPopupRC::closeIfVisitorHasLeft() {
    if (!_isTapEnabled) return;  // an animation plays, or the player posts a picture
    if (_isLeaving) return;      // playFarewell() closes the popup
    if (isVisitorHere && !isVisitorHere()) hide();
}

void CSPopupRC::setVisitorFigure(BaseChara* figure) {
    Node* placeholder = need(getStage(), "charaIMG");
    _figure = figure;
    _figure->hideShadow();
    _figure->setScale(placeholder->scale());
    _figure->setPosition(placeholder->position());
    _figure->getCollision()->setTouchEnabled(false);  // the stage behind the figure gets the strokes
    getStage()->addChild(_figure, placeholder->z());
    placeholder->removeFromParent();
}

CSPopupRCName* CSPopupRC::addNamePlate() {
    return addPart<CSPopupRCName>(this, need(getGoalPopupBG(), "node_popup_RC_name"));
}

void CSPopupRC::addDisableableButton(const char* path, std::function<void()> onTapped) {
    addButton(path, [this, onTapped = std::move(onTapped)] {
        if (_isTapEnabled) onTapped();
    });
}

void CSPopupRC::addCloseButton() {
    addDisableableButton("//btn_close", [this] { hide(); });
}

// While an animation plays, these buttons do nothing.
void CSPopupRC::addBtnEvent() {
    using enum CSCommonShareAlert::kShareType;
    addCloseButton();
    addDisableableButton("//btn_expel", [this] { onTapKickOut(); });
    addDisableableButton("//btn_facebook", [this] { share(Facebook); });
    addDisableableButton("//btn_twitter", [this] { share(Twitter); });
    addDisableableButton("//btn_LINE", [this] { share(Line); });
}

void CSPopupRC::hide(std::function<void()> hidden) {
    BasePopup::hide([this, hidden = std::move(hidden)] {
        if (hidden) hidden();
        notify(onClosed);
    });
}

// The player posts a picture of the visitor.
void CSPopupRC::share(CSCommonShareAlert::kShareType network) {
    const std::string name = "share";
    removeChild(name);                     // added by an earlier tap
    auto* sharing = make<CSPopupShare>();  // an invisible popup, which takes and posts the picture
    addChild(sharing, 0, name);
    // While taps are disabled, the popup stays open even if the visitor leaves. Otherwise, the picture would be lost.
    // askToPost() enables them again.
    setTapEnabled(false);
    sharing->captureScreen([this, sharing, network] { askToPost(sharing, network); });
}

void CSPopupRC::askToPost(CSPopupShare* sharing, CSCommonShareAlert::kShareType network) {
    auto* question = sharing->share(network);
    question->onClosed = [this] { setTapEnabled(true); };
}

// ---- Stroking ----

static constexpr Vec2 aboveFinger{0, 60};

// The player strokes the visitor with one finger: the one that came down last.
void CSPopupRC::onTouchStage(Widget* stage, TouchPhase phase) {
    Touch* finger = stage->touch();
    if (phase == TouchPhase::Began) _finger = finger;
    const bool isOlderFinger = finger != _finger.get();
    if (isOlderFinger) return;
    const bool isLifted = phase == TouchPhase::Ended || phase == TouchPhase::Cancelled;
    if (isLifted)
        removeFingerSparkles();
    else
        followFinger(stage->fromWorld(finger->location()));
}

// Called when the finger has come down or moved. Sparkles follow the finger, and its moves stroke the visitor. While an
// animation plays, sparkles that are already there still follow, but the moves do not count.
void CSPopupRC::followFinger(Vec2 finger) {
    const bool canStroke = _isTapEnabled && _figure->isVisible();
    if (canStroke && !_fingerSparkles) beginStroking(finger);  // adds the sparkles
    if (_fingerSparkles) _fingerSparkles->setPosition(finger + aboveFinger);
    if (canStroke)
        onStrokeMoved(finger);  // handles the move from _lastPlace to `finger`
    else
        _lastPlace = finger;  // the next move counts from here
}

void CSPopupRC::beginStroking(Vec2 finger) {
    _lastPlace = finger;
    _fingerSparkles = addSparkles(finger);
}

Particles* CSPopupRC::addSparkles(Vec2 finger) {
    auto* sparkles = make<Particles>("particle/trajectory.plist");
    sparkles->setPosition(finger + aboveFinger);
    getStage()->addChild(sparkles, topmost, "trail");
    return sparkles;
}

void CSPopupRC::removeFingerSparkles() {
    _isStroked = false;
    if (_fingerSparkles) _fingerSparkles->removeFromParent();
    _fingerSparkles = nullptr;
}

void CSPopupRC::disableStroking() {
    removeFingerSparkles();
    need<Widget>(getGoalPopupBG(), "collision")->setTouchEnabled(false);
}

static bool hasCrossed(const BaseChara* figure, float startX, float endX) {
    const auto [leftmost, rightmost] = std::minmax({startX, endX});
    const float figureWidth = (figure->getSize() * figure->scale()).width;
    const float figureLeft = figure->position().x - figureWidth / 2;
    const float figureRight = figureLeft + figureWidth;
    return rightmost >= figureLeft && leftmost <= figureRight;
}

// The player strokes the visitor by moving a finger to and fro over the figure.
void CSPopupRC::onStrokeMoved(Vec2 finger) {
    constexpr float minDistance = 5;
    const float distance = finger.x - _lastPlace.x;
    const bool isTooShort = std::abs(distance) <= minDistance;
    if (isTooShort) return;  // keeps _lastPlace, so that the short moves of a slow finger add up
    const bool isOnFigure = hasCrossed(_figure, _lastPlace.x, finger.x);
    _lastPlace = finger;
    if (!isOnFigure) return;
    addSparks(finger);
    const bool isToTheRight = distance > 0;
    trackStroke(isToTheRight);  // a stroke is complete after a move in each direction
}

void CSPopupRC::addSparks(Vec2 finger) {
    constexpr float seconds = 0.1f;
    Particles* sparks = addSparkles(finger);
    sparks->setDuration(seconds);
    sparks->setRemovedWhenFinished(true);
}

// The visitor reacts when the player's finger has moved over the figure in both directions.
void CSPopupRC::trackStroke(bool isToTheRight) {
    if (_isStroked) return;
    if (isToTheRight)
        _hasMovedRight = true;
    else
        _hasMovedLeft = true;
    _isStroked = _hasMovedRight && _hasMovedLeft;
    if (_isStroked) onStroked();
}

void CSPopupRC::beginNextStroke() {
    _isStroked = false;
    _hasMovedRight = false;
    _hasMovedLeft = false;
}

void CSPopupRC::playStrokeAnimation() {
    constexpr int framesUntilNextStroke = 20;
    sounds()->playEffect(Sound::step);
    const bool isSmiling = _figure->getFace() == BaseChara::FaceType::Stroke;
    if (!isSmiling) playSmile();
    _figure->fireAfterFrameCount(framesUntilNextStroke, [this] { beginNextStroke(); });
}

void CSPopupRC::playSmile() {
    _figure->setShy(true);
    _figure->setFace(BaseChara::FaceType::Stroke, /*loop=*/false, [this] { onSmileEnded(); });
}

void CSPopupRC::onSmileEnded() {
    const bool smilesOn = _isStroked || isFilledWithLove();
    if (smilesOn) {
        playSmile();
    } else {
        _figure->setFace(BaseChara::FaceType::Wait);
        _figure->setShy(false);
    }
}

// ---- Farewell ----

// Called when the player has sent the visitor away.
void CSPopupRC::playFarewell() {
    constexpr int framesOfSurprise = 35;
    _isLeaving = true;  // closeIfVisitorHasLeft() must not close the popup now
    disableStroking();
    need(getCsb(), "//btn_expel")->setVisible(false);
    _figure->clearAllSpecificFrameEvents();  // cancels what playStrokeAnimation() has planned
    _figure->setFace(BaseChara::FaceType::Expel);
    fireAfterFrameCount(framesOfSurprise, [this] { closeBehindCurtain(); });
}

// Hides the visitor, whom the player has sent away.
void CSPopupRC::closeBehindCurtain() {
    constexpr int framesUntilPopupCloses = 5;
    auto* curtain = make<CSCurtain>(CSCurtain::Type::Black);
    getStage()->addChild(curtain, topmost);
    curtain->playInOutAnimation([this] {  // called when the curtain has closed
        _figure->setVisible(false);
        fireAfterFrameCount(framesUntilPopupCloses, [this] { hide(); });
    });
}
