#include "Csb/RoomScene/CSPopupRC.h"
#include "Csb/Common/CSCurtain.h"
#include "Csb/Common/CSPopupShare.h"
#include "GameManager.h"
#include "Service/CommonService.h"
#include "Service/RoomService.h"
#include "SoundManager.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSPopupRC::init() {
    BasePopup::init();
    auto* stage = need<Widget>(getCsb(), "Goal_popup_BG/collision");
    need<Sprite>(stage, "BG")->setPicture(GameManager::getInstance()->getRoomSvc()->getCurrentBgEntity(_roomId).image);
    stage->onTouch([this](Widget* touched, TouchPhase phase) { onTouchStage(touched, phase); });
    return true;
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

void CSPopupRC::setName(const std::string& name, Color color, Color light) {
    Node* plate = need(getCsb(), "Goal_popup_BG/node_popup_RC_name");
    need(plate, "nameBG_01")->setColor(color);
    need(plate, "nameBG_02")->setColor(light);
    need<Text>(plate, "name")->setText(name);
}

void CSPopupRC::addBtnEvent() {
    using enum CSCommonShareAlert::kShareType;
    auto add = [this](int key, const char* button, std::function<void()> tapped) {
        addButton(key, getCsb(), button, [this, tapped = std::move(tapped)] {
            if (_isTapEnabled) tapped();
        });
    };
    add(0, "//btn_close", [this] { hide(); });
    if (!GameManager::getInstance()->getCommonSvc()->isMainTutorialFinished()) return;
    add(1, "//btn_expel", [this] { kickOut(); });
    add(2, "//btn_facebook", [this] { share(Facebook); });
    add(3, "//btn_twitter", [this] { share(Twitter); });
    add(4, "//btn_LINE", [this] { share(Line); });
}

void CSPopupRC::hide(std::function<void()> hidden) {
    BasePopup::hide([this, hidden = std::move(hidden)] {
        if (hidden) hidden();
        if (onClosed) onClosed();
    });
}

void CSPopupRC::share(CSCommonShareAlert::kShareType network) {
    const std::string name = "share";
    removeChild(name);
    auto* popup = make<CSPopupShare>();
    addChild(popup, 0, name);
    popup->captureScreen([popup, network] { popup->share(network); });
}

// ---- Stroking ----

void CSPopupRC::onTouchStage(Widget* stage, TouchPhase phase) {
    constexpr Vec2 aboveFinger{0, 60};
    Vec2 place = stage->fromWorld(stage->touchLocation());
    if (phase == TouchPhase::Ended || phase == TouchPhase::Cancelled) {
        _isStroked = false;
        if (_trail) _trail->stop();
        _trail = nullptr;
    } else if (_isTapEnabled && _figure->isVisible()) {
        if (_trail) {
            stroke(_last, place);
        } else {
            _trail = make<Particles>("particle/trajectory.plist");
            _trail->setRemovedWhenFinished(true);
            stage->addChild(_trail, topmost);
        }
        _trail->setPosition(place + aboveFinger);
    }
    _last = place;
}

void CSPopupRC::stroke(Vec2 from, Vec2 to) {
    constexpr float shortest = 5;
    float way = to.x - from.x;
    Size figure = _figure->getSize() * _figure->scale();
    float left = _figure->position().x - figure.width / 2;
    bool isOnFigure = std::max(from.x, to.x) >= left && std::min(from.x, to.x) <= left + figure.width;
    if (std::abs(way) <= shortest || !isOnFigure) return;
    if (_isStroked) return;
    (way > 0 ? _isRight : _isLeft) = true;
    if (!_isRight || !_isLeft) return;
    _isStroked = true;
    onStroked();
}

void CSPopupRC::playStrokeAnimation() {
    constexpr int coolDown = 20;
    SoundManager::getInstance()->playEffect("7b268d35cf1c2236bd7de2b9f884b286d36fbe0a.png");
    if (_figure->getFace() != BaseChara::FaceType::Stroke) smile();
    _figure->fireAfterFrameCount(coolDown, [this] { _isStroked = _isRight = _isLeft = false; });
}

// As long as it goes on.
void CSPopupRC::smile() {
    _figure->setShy(true);
    _figure->setFace(BaseChara::FaceType::Stroke, false, [this] {
        if (_isStroked || isFilledWithLove()) return smile();
        _figure->setFace(BaseChara::FaceType::Wait);
        _figure->setShy(false);
    });
}

// ---- Farewell ----

void CSPopupRC::leave() {
    constexpr int surprise = 35, empty = 5;
    SoundManager::getInstance()->playEffect("036e3449b5738b413abaa09bedb1f5a39137c6e9.png");
    _isTapEnabled = false;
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
