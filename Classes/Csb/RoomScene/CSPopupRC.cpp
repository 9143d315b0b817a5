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

// Taps are disabled during some animations. If the visitor leaves the room during an animation, the popup only closes
// when taps are enabled again.
void CSPopupRC::setTapEnabled(bool enabled) {
    _isTapEnabled = enabled;
    closeIfVisitorHasLeft();
}

void CSPopupRC::closeIfVisitorHasLeft() {
    if (!_isTapEnabled) return;  // an animation plays, or the player posts a picture
    if (_isLeaving) return;      // playFarewell() closes the popup
    if (isVisitorHere && !isVisitorHere()) hide();
}

// Replaces the layout's placeholder by the visitor's figure.
void CSPopupRC::setVisitorFigure(BaseChara* figure) {
    Node* placeholder = need(getStage(), "charaIMG");
    _figure = figure;
    _figure->hideShadow();
    _figure->setScale(placeholder->scale());
    _figure->setPosition(placeholder->position());
    _figure->getCollision()->setTouchEnabled(false);  // else the stage behind the figure would not get the strokes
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

// Connects the popup's buttons. All of them ignore taps while an animation plays.
void CSPopupRC::addBtnEvent() {
    using enum CSCommonShareAlert::kShareType;
    addCloseButton();
    addDisableableButton("//btn_expel", [this] { onTapKickOut(); });  // sends the visitor away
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

// Called when the player wants to post a picture of the visitor. Takes a picture of the whole screen.
void CSPopupRC::share(CSCommonShareAlert::kShareType network) {
    const std::string name = "share";
    removeChild(name);                     // removes the popup that an earlier tap has added
    auto* sharing = make<CSPopupShare>();  // an invisible popup, which takes and posts the picture
    addChild(sharing, 0, name);
    // If the visitor leaves now, the popup must stay open, or the picture would be lost. While taps are disabled, the
    // popup does not close.
    setTapEnabled(false);
    // Takes the picture, and then asks whether to post it.
    sharing->captureScreen([this, sharing, network] { askToPost(sharing, network); });
}

// Asks whether to post the new picture on this network. Taps on the popup stay disabled until this question is closed.
void CSPopupRC::askToPost(CSPopupShare* sharing, CSCommonShareAlert::kShareType network) {
    auto* question = sharing->share(network);
    question->onClosed = [this] { setTapEnabled(true); };
}

// ---- Stroking ----

static constexpr Vec2 aboveFinger{0, 60};

// Called for each touch on the visitor or near the visitor. Only the finger that came down last strokes the visitor.
void CSPopupRC::onTouchStage(Widget* stage, TouchPhase phase) {
    Touch* finger = stage->touch();  // the finger that has come down, moved or been lifted
    if (phase == TouchPhase::Began) _finger = finger;
    const bool isOlderFinger = finger != _finger.get();
    if (isOlderFinger) return;
    const bool isLifted = phase == TouchPhase::Ended || phase == TouchPhase::Cancelled;
    if (isLifted)
        removeFingerSparkles();
    else
        followFinger(stage->fromWorld(finger->location()));
}

// Called when the finger has come down or moved. Sparkles follow the finger, and its moves stroke the visitor.
void CSPopupRC::followFinger(Vec2 finger) {
    const bool canStroke = _isTapEnabled && _figure->isVisible();
    if (canStroke && !_fingerSparkles) beginStroking(finger);
    if (_fingerSparkles) _fingerSparkles->setPosition(finger + aboveFinger);
    if (canStroke)
        onStrokeMoved(finger);  // handles the move from _lastPlace to `finger`
    else
        _lastPlace = finger;  // so that moves during an animation do not count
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

// Returns whether the finger has touched the figure on its way from one place to the other.
static bool hasCrossed(const BaseChara* figure, float startX, float endX) {
    const auto [leftmost, rightmost] = std::minmax({startX, endX});
    const float figureWidth = (figure->getSize() * figure->scale()).width;
    const float figureLeft = figure->position().x - figureWidth / 2;
    const float figureRight = figureLeft + figureWidth;
    return rightmost >= figureLeft && leftmost <= figureRight;
}

// Called when a finger moves. A move over the figure makes sparks fly, and counts towards a stroke.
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
    trackStroke(isToTheRight);
}

// Adds sparkles that disappear after a moment.
void CSPopupRC::addSparks(Vec2 finger) {
    constexpr float seconds = 0.1f;
    Particles* sparks = addSparkles(finger);
    sparks->setDuration(seconds);
    sparks->setRemovedWhenFinished(true);
}

// A stroke consists of a move to the right and a move to the left, in either order.
void CSPopupRC::trackStroke(bool isToTheRight) {
    if (_isStroked) return;  // the visitor is still reacting to the last stroke
    if (isToTheRight)
        _hasMovedRight = true;
    else
        _hasMovedLeft = true;
    _isStroked = _hasMovedRight && _hasMovedLeft;
    if (_isStroked) onStroked();
}

// Called a moment after each stroke. The next moves of the finger count as a new stroke.
void CSPopupRC::beginNextStroke() {
    _isStroked = false;
    _hasMovedRight = false;
    _hasMovedLeft = false;
}

// Called for each stroke. The visitor smiles, unless a smile is playing already. The next stroke can begin after a
// moment.
void CSPopupRC::playStrokeAnimation() {
    constexpr int framesUntilNextStroke = 20;
    sounds()->playEffect(Sound::step);
    const bool isSmiling = _figure->getFace() == BaseChara::FaceType::Stroke;
    if (!isSmiling) playSmile();
    _figure->fireAfterFrameCount(framesUntilNextStroke, [this] { beginNextStroke(); });
}

// The visitor smiles and blushes.
void CSPopupRC::playSmile() {
    _figure->setShy(true);
    _figure->setFace(BaseChara::FaceType::Stroke, /*loop=*/false, [this] { onSmileEnded(); });
}

// Repeats the smile as long as the visitor is being stroked or is full of love.
void CSPopupRC::onSmileEnded() {
    const bool smilesOn = _isStroked || isFilledWithLove();
    if (smilesOn) {
        playSmile();
    } else {
        _figure->setFace(BaseChara::FaceType::Wait);
        _figure->setShy(false);  // ends the blushing
    }
}

// ---- Farewell ----

// Called when the player has sent the visitor away. The visitor looks surprised, and then a curtain hides the visitor.
void CSPopupRC::playFarewell() {
    constexpr int framesOfSurprise = 35;
    _isLeaving = true;  // else closeIfVisitorHasLeft() would close the popup at once
    disableStroking();
    need(getCsb(), "//btn_expel")->setVisible(false);
    _figure->clearAllSpecificFrameEvents();  // cancels the next stroke, which playStrokeAnimation() may have planned
    _figure->setFace(BaseChara::FaceType::Expel);
    fireAfterFrameCount(framesOfSurprise, [this] { closeBehindCurtain(); });
}

// A curtain closes in front of the visitor, and opens on an empty stage. Soon after that, the popup closes.
void CSPopupRC::closeBehindCurtain() {
    constexpr int framesUntilPopupCloses = 5;
    auto* curtain = make<CSCurtain>(CSCurtain::Type::Black);
    getStage()->addChild(curtain, topmost);
    curtain->playInOutAnimation([this] {  // called when the curtain has closed
        _figure->setVisible(false);
        fireAfterFrameCount(framesUntilPopupCloses, [this] { hide(); });
    });
}
