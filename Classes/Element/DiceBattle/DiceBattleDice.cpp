#include "Element/DiceBattle/DiceBattleDice.h"
#include "Csb/DiceBattle/CSDiceBattleDiceCutIn.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Game/SettingService.h"
#include "Utils/MathUtil.h"
#include "engine/base/Frame.h"

using namespace engine;

// In a battle, the player flicks the dice on this layer, or switches to automatic throws.
bool DiceBattleDice::init() {
    _layer = make<CSBgDice>();
    _layer->setDiceField(make<DiceField>(_count));
    _layer->onThrowDice = [this] { _isThrown = true; };
    _layer->onTapCancel = [this] { cancel(); };
    _layer->onTapAutoSwitch = [this](bool isOn) { onTapAutoSwitch(isOn); };
    // A player who has speeded up the battle never throws by hand, so there is nothing to switch.
    _layer->setAutoModeSwitchVisible(!_isSpeedUp);
    setAutoMode(_isSpeedUp || player().is_auto_battle_dice_mode);
    addChild(_layer);
    return true;
}

void DiceBattleDice::cancel() {
    constexpr float secondsToLeave = 0.25f;  // the length of the closing animation
    setIgnoringTouches(true);
    scheduleOnce(this, "remove", secondsToLeave, [this] { removeFromParent(); });
    onTapCancel();
}

void DiceBattleDice::show() {
    if (_layer->getIsAutoMode()) {
        darkenBattle();
        throwAutomatically();
    } else {
        letPlayerThrow();
    }
}

void DiceBattleDice::letPlayerThrow() {
    _layer->show();
    listen(GameEvent::onDiceStop, [this](const std::vector<int>& faces) { finishThrow(faces); });
}

void DiceBattleDice::darkenBattle() {
    _layer->getActionTimeline()->setSpeed(speed());
    _layer->playAnimation("in");
}

void DiceBattleDice::onTapAutoSwitch(bool isOn) {
    SettingService::setAutoBattleDice(isOn);
    if (!isOn || _isThrown) return;
    setAutoMode(true);
    throwAutomatically();
}

void DiceBattleDice::throwAutomatically() {
    std::vector<int> faces;
    for (int die = 0; die < _count; ++die) faces.push_back(PWUtils::MathUtil::getRandomInteger(1, 6));
    finishThrow(faces);
}

void DiceBattleDice::finishThrow(const std::vector<int>& faces) {
    onDecideDice(faces);
    playCutIn(faces);
}

void DiceBattleDice::showCutIn(const std::vector<int>& faces) {
    _layer->hideControls();  // the throw can no longer be cancelled
    darkenBattle();
    playCutIn(faces);
}

// The dice make way for a short animation with the thrown numbers.
void DiceBattleDice::playCutIn(const std::vector<int>& faces) {
    _isThrown = true;
    _layer->hideDice();
    onShowFaces();  // lets the battle play the sounds of the throw
    auto* cutIn = make<CSDiceBattleDiceCutIn>(faces);
    addChild(cutIn);
    cutIn->getActionTimeline()->setSpeed(speed());
    cutIn->show([this] { onPlayedCutIn(); });  // the battle then removes the dice, and plays the turn
}

void DiceBattleDice::hide() {
    _layer->getActionTimeline()->setSpeed(1);
    _layer->hide([this] { removeFromParent(); });
}
