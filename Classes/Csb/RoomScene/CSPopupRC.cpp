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
    listen(GameEvent::updateYen, [this] { closeIfSheHasLeft(); });
}

// She may leave while an animation lets nothing else happen; the popup then closes at its end.
void CSPopupRC::setTapEnabled(bool enabled) {
    _isTapEnabled = enabled;
    closeIfSheHasLeft();
}

void CSPopupRC::closeIfSheHasLeft() {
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
    removeChild(name);
    auto* popup = make<CSPopupShare>();
    addChild(popup, 0, name);
    setTapEnabled(false);  // should she leave meanwhile, the picture can still be posted
    popup->captureScreen([=, this] { popup->share(network)->onClosed = [this] { setTapEnabled(true); }; });
}

// ---- Stroking ----

static constexpr Vec2 aboveFinger{0, 60};

void CSPopupRC::onTouchStage(Widget* stage, TouchPhase phase) {
    if (phase == TouchPhase::Began) _start = stage->touchStart();
    if (stage->touchStart() != _start) return;  // of two fingers, the last one strokes
    if (phase == TouchPhase::Ended || phase == TouchPhase::Cancelled) return endTouch();
    const Vec2 place = stage->fromWorld(stage->touchLocation());
    const bool canStroke = _isTapEnabled && _figure->isVisible();
    if (_trail) _trail->setPosition(place + aboveFinger);  // also while a heart fills
    if (canStroke && _trail) return stroke(place);
    if (canStroke) _trail = addTrail(place);
    _last = place;
}

Particles* CSPopupRC::addTrail(Vec2 finger) {
    auto* trail = make<Particles>("particle/trajectory.plist");
    trail->setPosition(finger + aboveFinger);
    getStage()->addChild(trail, topmost, "trail");
    return trail;
}

void CSPopupRC::endTouch() {
    _isStroked = false;
    if (_trail) std::exchange(_trail, nullptr)->removeFromParent();
}

void CSPopupRC::endStroking() {
    endTouch();
    need<Widget>(getGoalPopupBG(), "collision")->setTouchEnabled(false);
}

// A slow finger needs several moves for the shortest way that counts.
void CSPopupRC::stroke(Vec2 to) {
    constexpr float shortest = 5, sparkSeconds = 0.1f;
    const float way = to.x - _last.x;
    if (std::abs(way) <= shortest) return;
    const Vec2 from = std::exchange(_last, to);
    Size figure = _figure->getSize() * _figure->scale();
    float left = _figure->position().x - figure.width / 2;
    bool isOnFigure = std::max(from.x, to.x) >= left && std::min(from.x, to.x) <= left + figure.width;
    if (!isOnFigure) return;
    Particles* spark = addTrail(to);
    spark->setDuration(sparkSeconds);
    spark->setRemovedWhenFinished(true);
    if (_isStroked) return;
    (way > 0 ? _isRight : _isLeft) = true;
    if (!_isRight || !_isLeft) return;
    _isStroked = true;
    onStroked();
}

void CSPopupRC::playStrokeAnimation() {
    constexpr int coolDown = 20;
    sounds()->playEffect(Sound::step);
    if (_figure->getFace() != BaseChara::FaceType::Stroke) smile();
    _figure->fireAfterFrameCount(coolDown, [this] { _isStroked = _isRight = _isLeft = false; });
}

// Repeats the smile for as long as the visitor is being stroked or is full of love.
void CSPopupRC::smile() {
    _figure->setShy(true);
    _figure->setFace(BaseChara::FaceType::Stroke, false, [this] {
        if (_isStroked || isFilledWithLove()) return smile();
        _figure->setFace(BaseChara::FaceType::Wait);
        _figure->setShy(false);
    });
}

// ---- Farewell ----

void CSPopupRC::playFarewell() {
    constexpr int surprise = 35, empty = 5;
    endStroking();
    need(getCsb(), "//btn_expel")->setVisible(false);
    _figure->clearAllSpecificFrameEvents();
    _figure->setFace(BaseChara::FaceType::Expel);
    fireAfterFrameCount(surprise, [this] {
        auto* curtain = make<CSCurtain>(CSCurtain::Type::Black);
        getStage()->addChild(curtain, topmost);
        curtain->playInOutAnimation([this] {
            _figure->setVisible(false);
            fireAfterFrameCount(empty, [this] { hide(); });
        });
    });
}
