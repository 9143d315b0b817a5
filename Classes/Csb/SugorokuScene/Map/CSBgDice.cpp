#include "Csb/SugorokuScene/Map/CSBgDice.h"
#include "Service/Game/SettingService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/draw/View.h"

using namespace engine;

static constexpr int behindButtons = -1, inFrontOfDice = 1;

// Here the player throws the dice with a flick, or cancels the throw.
bool CSBgDice::init() {
    BaseCsb::init();
    addThrowArea();
    addFlickHint();
    _cancelButton = addPart<CSBtnCancel>(this, need(getCsb(), "node_btn_cancel"));
    _cancelButton->onTap = [this] {
        if (!isWaitingForFlick()) return;  // the dice have been thrown
        notify(onTapCancel);
        hide();
    };
    return true;
}

// The player can flick anywhere except at the top, where the switch for automatic throws is.
void CSBgDice::addThrowArea() {
    constexpr float heightOfSwitch = 200;
    Node* background = need(getCsb(), "BG_Dice_1");
    _touchArea = make<Panel>();
    _touchArea->setAnchor(background->anchor());
    _touchArea->setPosition(background->position());
    _touchArea->setSize({background->size().width, background->size().height - heightOfSwitch});
    _touchArea->setTouchFunction([this](Widget*, TouchPhase phase) { onTouchBgLayer(phase); });
    addChild(_touchArea, behindButtons, "throw_area");
}

void CSBgDice::addFlickHint() {
    const Vec2 centre{viewSize().width / 2, viewSize().height / 2};
    _flickHint = make<SimpleCsb>("Dice_flick.csb");
    _flickHint->setPosition(centre + Vec2{80, -230});
    _flickHint->setVisible(false);
    addChild(_flickHint, inFrontOfDice);
}

// show() has raised the frame rate, and the player may leave without a throw.
void CSBgDice::onExit() {
    BaseCsb::onExit();
    SettingService::applyFrameRate();
}

void CSBgDice::setDiceField(DiceField* field) {
    _dice = field;
    _dice->setVisible(false);  // until show()
    addChild(_dice);
}

void CSBgDice::setAutoModeSwitchVisible(bool visible) {
    if (_autoSwitch) _autoSwitch->removeFromParent();
    _autoSwitch = nullptr;
    if (visible) addAutoModeSwitch();
}

// With this switch, the player lets the game throw the dice.
void CSBgDice::addAutoModeSwitch() {
    _autoSwitch = make<CSSwitchOnOff>();
    _autoSwitch->setTextSprite(CSSwitchOnOff::SwitchType::Auto);
    constexpr Vec2 topRightCorner{585, 1081};
    _autoSwitch->setPosition(topRightCorner);
    _autoSwitch->onTap = [this](bool isOn) {
        if (!isIgnoringTouches() && onTapAutoSwitch) onTapAutoSwitch(isOn);
    };
    _autoSwitch->initOnOff(_isAuto);
    addChild(_autoSwitch, inFrontOfDice);
}

void CSBgDice::setAutoMode(bool automatic) {
    _isAuto = automatic;
    _cancelButton->getCsb()->setVisible(!automatic);
    _flickHint->setVisible(!automatic);
    if (_dice) _dice->setVisible(!automatic);
    if (_autoSwitch) _autoSwitch->initOnOff(automatic);
}

void CSBgDice::hideControls() {
    setAutoMode(true);
    setAutoModeSwitchVisible(false);
}

void CSBgDice::show(std::function<void()> onShown) {
    if (_dice) _dice->setVisible(!_isAuto);
    if (!_isAuto) {
        _cancelButton->playAnimation("in");
        _flickHint->loopAnimation("wait");
        // More frames a second let the dice roll smoothly. An automatic throw shows no dice.
        SettingService::applyFrameRate(/*isDiceRolling=*/true);
    }
    playAnimation("in", std::move(onShown));
}

void CSBgDice::hide(std::function<void()> onHidden) {
    hideDice();
    _flickHint->setVisible(false);
    leave("out", std::move(onHidden));
}

void CSBgDice::hideDice() {
    if (_dice) _dice->setVisible(false);
    SettingService::applyFrameRate();  // back to the usual rate
}

// The result follows by GameEvent::onDiceStop, when the dice have come to rest.
void CSBgDice::onTouchBgLayer(TouchPhase phase) {
    constexpr float minDistance = 100;
    const Vec2 flick = _touchArea->touchLocation() - _touchArea->touchStart();
    const bool isFlick = phase == TouchPhase::Moved && flick.length() > minDistance;
    const bool canThrow = _dice && isWaitingForFlick();
    if (!isFlick || !canThrow) return;
    _isThrown = true;
    sounds()->playEffect(Sound::diceThrow);
    _dice->throwDice(flick);
    playAnimation("throw");
    _cancelButton->hide();
    _flickHint->setVisible(false);
    notify(onThrowDice);
}
