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

// Taps are disabled during some animations. When the visitor leaves meanwhile, the popup closes at the animation's end.
void CSPopupRC::setTapEnabled(bool enabled) {
    _isTapEnabled = enabled;
    closeIfVisitorHasLeft();
}

void CSPopupRC::closeIfVisitorHasLeft() {
    if (_isTapEnabled && isVisitorHere && !isVisitorHere()) hide();
}

void CSPopupRC::setFigure(BaseChara* figure) {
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

void CSPopupRC::share(CSCommonShareAlert::kShareType network) {
    const std::string name = "share";
    removeChild(name);  // that of an earlier tap
    auto* popup = make<CSPopupShare>();
    addChild(popup, 0, name);
    setTapEnabled(false);  // so this popup stays open, and the picture can be posted, even if the visitor leaves
    popup->captureScreen([this, popup, network] {
        auto* alert = popup->share(network);
        alert->onClosed = [this] { setTapEnabled(true); };
    });
}

// ---- Stroking ----

static constexpr Vec2 aboveFinger{0, 60};

void CSPopupRC::onTouchStage(Widget* stage, TouchPhase phase) {
    if (phase == TouchPhase::Began) _touchStart = stage->touchStart();
    const bool isOlderFinger = stage->touchStart() != _touchStart;
    if (isOlderFinger) return;
    if (phase == TouchPhase::Ended || phase == TouchPhase::Cancelled) {
        endTouch();
        return;
    }

    const Vec2 finger = stage->fromWorld(stage->touchLocation());
    if (_trail) _trail->setPosition(finger + aboveFinger);
    const bool canStroke = _isTapEnabled && _figure->isVisible();
    if (canStroke && _trail) {
        stroke(finger);
    } else {
        if (canStroke) _trail = addTrail(finger);
        _lastFinger = finger;
    }
}

Particles* CSPopupRC::addTrail(Vec2 finger) {
    auto* trail = make<Particles>("particle/trajectory.plist");
    trail->setPosition(finger + aboveFinger);
    getStage()->addChild(trail, topmost, "trail");
    return trail;
}

void CSPopupRC::endTouch() {
    _isStroked = false;
    if (_trail) _trail->removeFromParent();
    _trail = nullptr;
}

void CSPopupRC::endStroking() {
    endTouch();
    need<Widget>(getGoalPopupBG(), "collision")->setTouchEnabled(false);
}

// Called when the finger has moved. A stroke counts when it has gone both to the right and to the left on the figure.
void CSPopupRC::stroke(Vec2 finger) {
    constexpr float minDistance = 5, sparkSeconds = 0.1f;
    const float distance = finger.x - _lastFinger.x;
    const bool isTooShort = std::abs(distance) <= minDistance;
    if (isTooShort) return;  // _lastFinger stays, so that the small moves of a slow finger add up
    const auto [leftmost, rightmost] = std::minmax({finger.x, _lastFinger.x});
    _lastFinger = finger;

    const float figureWidth = (_figure->getSize() * _figure->scale()).width;
    const float figureLeft = _figure->position().x - figureWidth / 2;
    const bool isOnFigure = rightmost >= figureLeft && leftmost <= figureLeft + figureWidth;
    if (!isOnFigure) return;
    Particles* spark = addTrail(finger);
    spark->setDuration(sparkSeconds);
    spark->setRemovedWhenFinished(true);

    if (_isStroked) return;
    if (distance > 0)
        _hasMovedRight = true;
    else
        _hasMovedLeft = true;
    _isStroked = _hasMovedRight && _hasMovedLeft;
    if (_isStroked) onStroked();
}

void CSPopupRC::playStrokeAnimation() {
    constexpr int framesUntilNextStroke = 20;
    sounds()->playEffect(Sound::step);
    if (_figure->getFace() != BaseChara::FaceType::Stroke) smile();
    _figure->fireAfterFrameCount(framesUntilNextStroke, [this] {
        _isStroked = false;
        _hasMovedRight = false;
        _hasMovedLeft = false;
    });
}

// Repeats the smile for as long as the visitor is being stroked or is full of love.
void CSPopupRC::smile() {
    _figure->setShy(true);
    _figure->setFace(BaseChara::FaceType::Stroke, false, [this] {
        if (_isStroked || isFilledWithLove()) {
            smile();
        } else {
            _figure->setFace(BaseChara::FaceType::Wait);
            _figure->setShy(false);
        }
    });
}

// ---- Farewell ----

void CSPopupRC::playFarewell() {
    constexpr int framesOfSurprise = 35;
    isVisitorHere = nullptr;  // else the popup would close before the animation has ended
    endStroking();
    need(getCsb(), "//btn_expel")->setVisible(false);
    _figure->clearAllSpecificFrameEvents();
    _figure->setFace(BaseChara::FaceType::Expel);
    fireAfterFrameCount(framesOfSurprise, [this] { drawCurtain(); });
}

void CSPopupRC::drawCurtain() {
    constexpr int framesWithoutVisitor = 5;
    auto* curtain = make<CSCurtain>(CSCurtain::Type::Black);
    getStage()->addChild(curtain, topmost);
    auto onClosed = [this] {
        _figure->setVisible(false);
        fireAfterFrameCount(framesWithoutVisitor, [this] { hide(); });
    };
    curtain->playInOutAnimation(onClosed);
}
