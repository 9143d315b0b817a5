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
    stage->onTouch([this](Widget* touched, TouchPhase phase) { onTouchStage(touched, phase); });
    return true;
}

void CSPopupRC::onEnterTransitionDidFinish() {
    BasePopup::onEnterTransitionDidFinish();
    listen(GameEvent::ownedChanged, [this] { closeIfVisitorHasLeft(); });
}

// Taps are disabled during some animations. If the visitor leaves the room meanwhile, the popup closes when the
// animation has ended and taps are enabled again.
void CSPopupRC::setTapEnabled(bool enabled) {
    _isTapEnabled = enabled;
    closeIfVisitorHasLeft();
}

// Does nothing while taps are disabled, as during an animation or while the player posts a picture.
void CSPopupRC::closeIfVisitorHasLeft() {
    if (!_isTapEnabled || !isVisitorHere) return;
    if (!isVisitorHere()) hide();
}

// Puts the figure in the place of the layout's placeholder.
void CSPopupRC::setVisitorFigure(BaseChara* figure) {
    Node* placeholder = need(getStage(), "charaIMG");
    _figure = figure;
    _figure->hideShadow();
    _figure->setScale(placeholder->scale());
    _figure->setPosition(placeholder->position());
    _figure->getCollision()->setTouchEnabled(false);
    getStage()->addChild(_figure, placeholder->z());
    placeholder->removeFromParent();
}

CSPopupRCName* CSPopupRC::addNamePlate() {
    return addPart<CSPopupRCName>(this, need(getGoalPopupBG(), "node_popup_RC_name"));
}

void CSPopupRC::addGuardedButton(const char* path, std::function<void()> tapped) {
    addButton(path, [this, tapped = std::move(tapped)] {
        if (_isTapEnabled) tapped();
    });
}

void CSPopupRC::addCloseButton() {
    addGuardedButton("//btn_close", [this] { hide(); });
}

void CSPopupRC::addBtnEvent() {
    using enum CSCommonShareAlert::kShareType;
    addCloseButton();
    addGuardedButton("//btn_expel", [this] { onTapKickOut(); });
    addGuardedButton("//btn_facebook", [this] { share(Facebook); });
    addGuardedButton("//btn_twitter", [this] { share(Twitter); });
    addGuardedButton("//btn_LINE", [this] { share(Line); });
}

void CSPopupRC::hide(std::function<void()> hidden) {
    BasePopup::hide([this, hidden = std::move(hidden)] {
        if (hidden) hidden();
        notify(onClosed);
    });
}

// Takes a picture of the screen, and lets the player post it. For that it uses a CSPopupShare, which stays invisible.
void CSPopupRC::share(CSCommonShareAlert::kShareType network) {
    const std::string name = "share";
    removeChild(name);  // the popup of an earlier tap
    auto* popup = make<CSPopupShare>();
    addChild(popup, 0, name);
    setTapEnabled(false);  // else the popup would close if the visitor left now, and the picture with it
    popup->captureScreen([this, popup, network] {
        auto* alert = popup->share(network);
        alert->onClosed = [this] { setTapEnabled(true); };
    });
}

// ---- Stroking ----

static constexpr Vec2 aboveFinger{0, 60};

// Called for each touch on the visitor or beside it. When a second finger comes down, only that one counts from then
// on.
void CSPopupRC::onTouchStage(Widget* stage, TouchPhase phase) {
    if (phase == TouchPhase::Began) _touchStart = stage->touchStart();
    const bool isOlderFinger = stage->touchStart() != _touchStart;
    if (isOlderFinger) return;
    const bool isLifted = phase == TouchPhase::Ended || phase == TouchPhase::Cancelled;
    if (isLifted) {
        stopTrail();
        return;
    }

    const Vec2 finger = stage->fromWorld(stage->touchLocation());
    if (_trail) _trail->setPosition(finger + aboveFinger);
    const bool canStroke = _isTapEnabled && _figure->isVisible();
    const bool isStroking = canStroke && _trail;
    if (isStroking) {
        onStrokeMoved(finger);
        return;
    }
    _lastFinger = finger;
    if (canStroke) _trail = addSparkles(finger);  // the next move will be a stroke
}

Particles* CSPopupRC::addSparkles(Vec2 finger) {
    auto* sparkles = make<Particles>("particle/trajectory.plist");
    sparkles->setPosition(finger + aboveFinger);
    getStage()->addChild(sparkles, topmost, "trail");
    return sparkles;
}

void CSPopupRC::stopTrail() {
    _isStroked = false;
    if (_trail) _trail->removeFromParent();
    _trail = nullptr;
}

void CSPopupRC::disableStroking() {
    stopTrail();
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

// Called when the finger has moved. When it has moved both to the right and to the left on the figure, that counts as
// one stroke.
void CSPopupRC::onStrokeMoved(Vec2 finger) {
    constexpr float minDistance = 5, sparkSeconds = 0.1f;
    const float distance = finger.x - _lastFinger.x;
    const bool isTooShort = std::abs(distance) <= minDistance;
    if (isTooShort) return;  // _lastFinger stays, so that the small moves of a slow finger add up
    const bool isOnFigure = hasCrossed(_figure, _lastFinger.x, finger.x);
    _lastFinger = finger;
    if (!isOnFigure) return;
    Particles* burst = addSparkles(finger);
    burst->setDuration(sparkSeconds);
    burst->setRemovedWhenFinished(true);

    if (_isStroked) return;
    if (distance > 0)
        _hasMovedRight = true;
    else
        _hasMovedLeft = true;
    _isStroked = _hasMovedRight && _hasMovedLeft;
    if (_isStroked) onStroked();
}

// Called for each stroke: the visitor smiles. onStrokeMoved() has set `_isStroked`, and ignores further strokes until
// that is false again.
void CSPopupRC::playStrokeAnimation() {
    constexpr int framesUntilNextStroke = 20;
    sounds()->playEffect(Sound::step);
    if (_figure->getFace() != BaseChara::FaceType::Stroke) playSmile();
    auto allowNextStroke = [this] {
        _isStroked = false;
        _hasMovedRight = false;
        _hasMovedLeft = false;
    };
    _figure->fireAfterFrameCount(framesUntilNextStroke, allowNextStroke);
}

// The visitor smiles for as long as it is being stroked or is full of love.
void CSPopupRC::playSmile() {
    _figure->setShy(true);
    _figure->setFace(BaseChara::FaceType::Stroke, /*loop=*/false, [this] {
        if (_isStroked || isFilledWithLove()) {
            playSmile();
        } else {
            _figure->setFace(BaseChara::FaceType::Wait);
            _figure->setShy(false);
        }
    });
}

// ---- Farewell ----

// Called when the player has sent the visitor away: it looks surprised, leaves behind a curtain, and the popup closes.
void CSPopupRC::playFarewell() {
    constexpr int framesOfSurprise = 35;
    isVisitorHere = nullptr;  // else the popup would close before the animation has ended
    disableStroking();
    need(getCsb(), "//btn_expel")->setVisible(false);
    _figure->clearAllSpecificFrameEvents();
    _figure->setFace(BaseChara::FaceType::Expel);
    fireAfterFrameCount(framesOfSurprise, [this] { hideVisitorBehindCurtain(); });
}

// The visitor disappears while the curtain is closed. Then the curtain opens again, and meanwhile the whole popup
// closes.
void CSPopupRC::hideVisitorBehindCurtain() {
    constexpr int framesWithoutVisitor = 5;
    auto* curtain = make<CSCurtain>(CSCurtain::Type::Black);
    getStage()->addChild(curtain, topmost);
    auto onCurtainClosed = [this] {
        _figure->setVisible(false);
        fireAfterFrameCount(framesWithoutVisitor, [this] { hide(); });
    };
    curtain->playInOutAnimation(onCurtainClosed);
}
