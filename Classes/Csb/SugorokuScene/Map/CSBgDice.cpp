#include "Csb/SugorokuScene/Map/CSBgDice.h"
#include "Service/Game/SettingService.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/draw/View.h"

using namespace engine;

bool CSBgDice::init() {
    BaseCsb::init();
    constexpr float heightOfSwitch = 200;  // the switch for automatic throws, at the top
    Node* background = need(getCsb(), "BG_Dice_1");
    _touchArea = make<Panel>();
    _touchArea->setAnchor(background->anchor());
    _touchArea->setPosition(background->position());
    _touchArea->setSize({background->size().width, background->size().height - heightOfSwitch});
    _touchArea->onTouch([this](Widget*, TouchPhase phase) { onTouchBgLayer(phase); });
    addChild(_touchArea, -1, "throw_area");  // behind the button that cancels

    _cancel = addPart<CSBtnCancel>(this, need(getCsb(), "node_btn_cancel"));
    _cancel->onTap = [this] {
        if (!isWaitingForFlick()) return;
        notify(onTapCancel);
        hide();
    };
    _hint = make<SimpleCsb>("Dice_flick.csb");
    _hint->setPosition({viewSize().width / 2 + 80, viewSize().height / 2 - 230});
    _hint->setVisible(false);
    addChild(_hint, 1);  // in front of the dice
    return true;
}

void CSBgDice::onExit() {
    BaseCsb::onExit();
    SettingService::applyQuality();  // show() has raised the frame rate, and the dice may never have been thrown
}

void CSBgDice::setDiceField(DiceField* field) {
    _field = field;
    _field->setVisible(false);
    addChild(_field);
}

void CSBgDice::setAutoModeSwitchVisible(bool visible) {
    if (_switch) _switch->removeFromParent();
    _switch = nullptr;
    if (!visible) return;
    _switch = make<CSSwitchOnOff>();
    _switch->setTextSprite(CSSwitchOnOff::SwitchType::Auto);
    _switch->setPosition({585, 1081});
    _switch->onTap = [this](bool isOn) {
        if (!isIgnoringTouches() && onTapAutoSwitch) onTapAutoSwitch(isOn);
    };
    _switch->initOnOff(_isAuto);
    addChild(_switch, 1);
}

void CSBgDice::setAutoMode(bool automatic) {
    _isAuto = automatic;
    _cancel->getCsb()->setVisible(!automatic);
    _hint->setVisible(!automatic);
    if (_field) _field->setVisible(!automatic);
    if (_switch) _switch->initOnOff(automatic);
}

void CSBgDice::hideControls() {
    setAutoMode(true);
    setAutoModeSwitchVisible(false);
}

void CSBgDice::show(Ended shown) {
    if (_field) _field->setVisible(!_isAuto);
    if (!_isAuto) {
        _cancel->playAnimation("in");
        _hint->playAnimation("wait", true);
        SettingService::applyQuality(/*isDiceRolling=*/true);
    }
    playAnimation("in", false, std::move(shown));
}

void CSBgDice::hide(Ended hidden) {
    hideDice();
    _hint->setVisible(false);
    leave("out", std::move(hidden));
}

void CSBgDice::hideDice() {
    if (_field) _field->setVisible(false);
    SettingService::applyQuality();
}

// The dice are thrown as soon as the finger has moved far enough, without waiting for it to lift.
void CSBgDice::onTouchBgLayer(TouchPhase phase) {
    constexpr float minDistance = 100;
    const Vec2 flick = _touchArea->touchLocation() - _touchArea->touchStart();
    const bool isFlick = phase == TouchPhase::Moved && flick.length() > minDistance;
    if (!isFlick || !isWaitingForFlick() || !_field) return;
    _isThrown = true;
    sounds()->playEffect(Sound::diceThrow);
    _field->throwDice(flick);
    playAnimation("throw");
    _cancel->hide();
    _hint->setVisible(false);
    notify(onThrowDice);
}
