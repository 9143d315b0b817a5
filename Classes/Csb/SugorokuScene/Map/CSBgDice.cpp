#include "Csb/SugorokuScene/Map/CSBgDice.h"
#include "Service/Game/SettingService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/draw/View.h"

using namespace engine;

static constexpr int behindButtons = -1, inFrontOfDice = 1;  // a larger number is further in front

// Adds the area for the player's flick, a hint that shows the movement, and a button that cancels the throw.
bool CSBgDice::init() {
    BaseCsb::init();
    addThrowArea();
    addFlickHint();
    _cancel = addPart<CSBtnCancel>(this, need(getCsb(), "node_btn_cancel"));
    _cancel->onTap = [this] {
        if (!isWaitingForFlick()) return;  // a throw cannot be cancelled
        notify(onTapCancel);
        hide();
    };
    return true;
}

// The area in which the player may flick: all but the top, where the switch for automatic throws is.
void CSBgDice::addThrowArea() {
    constexpr float heightOfSwitch = 200;
    Node* background = need(getCsb(), "BG_Dice_1");
    _touchArea = make<Panel>();
    _touchArea->setAnchor(background->anchor());
    _touchArea->setPosition(background->position());
    _touchArea->setSize({background->size().width, background->size().height - heightOfSwitch});
    _touchArea->onTouch([this](Widget*, TouchPhase phase) { onTouchBgLayer(phase); });
    addChild(_touchArea, behindButtons, "throw_area");
}

void CSBgDice::addFlickHint() {
    const Vec2 centre{viewSize().width / 2, viewSize().height / 2};
    _hint = make<SimpleCsb>("Dice_flick.csb");
    _hint->setPosition(centre + Vec2{80, -230});
    _hint->setVisible(false);
    addChild(_hint, inFrontOfDice);
}

// The player may leave without having thrown the dice. Without applyQuality(), the frame rate would then stay as
// high as show() has set it.
void CSBgDice::onExit() {
    BaseCsb::onExit();
    SettingService::applyQuality();
}

void CSBgDice::setDiceField(DiceField* field) {
    _field = field;
    _field->setVisible(false);  // hides the dice until show()
    addChild(_field);
}

void CSBgDice::setAutoModeSwitchVisible(bool visible) {
    if (_switch) _switch->removeFromParent();
    _switch = nullptr;
    if (visible) addAutoModeSwitch();
}

// Adds the switch with which the player turns automatic throws on and off.
void CSBgDice::addAutoModeSwitch() {
    _switch = make<CSSwitchOnOff>();
    _switch->setTextSprite(CSSwitchOnOff::SwitchType::Auto);
    constexpr Vec2 topRightCorner{585, 1081};
    _switch->setPosition(topRightCorner);
    _switch->onTap = [this](bool isOn) {
        if (!isIgnoringTouches() && onTapAutoSwitch) onTapAutoSwitch(isOn);
    };
    _switch->initOnOff(_isAuto);
    addChild(_switch, inFrontOfDice);
}

void CSBgDice::setAutoMode(bool automatic) {
    _isAuto = automatic;
    _cancel->getCsb()->setVisible(!automatic);
    _hint->setVisible(!automatic);
    if (_field) _field->setVisible(!automatic);
    if (_switch) _switch->initOnOff(automatic);
}

// Called when the result is known already. The layer then looks as if the game threw the dice by itself: there is
// nothing to tap.
void CSBgDice::hideControls() {
    setAutoMode(true);
    setAutoModeSwitchVisible(false);
}

// The layer appears. The player sees the dice and the buttons only if they throw the dice themselves.
void CSBgDice::show(std::function<void()> onShown) {
    if (_field) _field->setVisible(!_isAuto);
    if (!_isAuto) {
        _cancel->playAnimation("in");
        _hint->loopAnimation("wait");
        SettingService::applyQuality(/*isDiceRolling=*/true);  // makes the dice roll smoothly, by more frames a second
    }
    playAnimation("in", std::move(onShown));
}

void CSBgDice::hide(std::function<void()> onHidden) {
    hideDice();
    _hint->setVisible(false);
    leave("out", std::move(onHidden));
}

void CSBgDice::hideDice() {
    if (_field) _field->setVisible(false);
    SettingService::applyQuality();  // returns to the usual frame rate
}

// The dice are thrown as soon as the finger has moved far enough, without waiting for it to lift.
void CSBgDice::onTouchBgLayer(TouchPhase phase) {
    constexpr float minDistance = 100;
    const Vec2 flick = _touchArea->touchLocation() - _touchArea->touchStart();
    const bool isFlick = phase == TouchPhase::Moved && flick.length() > minDistance;
    const bool canThrow = _field && isWaitingForFlick();
    if (!isFlick || !canThrow) return;
    _isThrown = true;
    sounds()->playEffect(Sound::diceThrow);
    _field->throwDice(flick);
    playAnimation("throw");
    _cancel->hide();
    _hint->setVisible(false);
    notify(onThrowDice);
}
