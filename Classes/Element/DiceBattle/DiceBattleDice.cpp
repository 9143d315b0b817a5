#include "Element/DiceBattle/DiceBattleDice.h"
#include "Csb/DiceBattle/CSDiceBattleDiceCutIn.h"
#include "GameManager.h"
#include "Utils/MathUtil.h"
#include "engine/base/Frame.h"

using namespace engine;

static bool& isAutomatic() { return GameManager::getInstance()->_playerEntity.is_auto_battle_dice_mode; }

bool DiceBattleDice::init() {
    _layer = make<CSBgDice>();
    _layer->setDiceField(make<DiceField>(_count));
    _layer->onThrowDice = [this] { _isThrown = true; };
    _layer->onTapCancel = [this] {
        constexpr float untilLayerHasLeft = 0.25f;
        postAfter(untilLayerHasLeft, whileAlive(this, [this] { removeFromParent(); }));
        onTapCancel();
    };
    _layer->onTapAutoSwitch = [this](bool automatic) { setAutoMode(automatic); };
    _layer->setAutoModeSwitchVisible(!_isSpeedUp);
    _layer->setAutoMode(_isSpeedUp || isAutomatic());
    addChild(_layer);
    return true;
}

void DiceBattleDice::show() {
    if (_layer->getIsAutoMode()) return throwByItself();
    _layer->show();
    listen("EVENT_CUSTOM_ON_DICE_STOP", [this](void* faces) { decide(*static_cast<std::vector<int>*>(faces)); });
}

void DiceBattleDice::setAutoMode(bool automatic) {
    isAutomatic() = automatic;
    if (!automatic || _isThrown) return;
    _layer->setAutoMode(true);
    throwByItself();
}

void DiceBattleDice::throwByItself() {
    std::vector<int> faces;
    for (int die = 0; die < _count; ++die) faces.push_back(PWUtils::MathUtil::getRandomInteger(1, 6));
    _layer->playAnimation("in");
    decide(faces);
}

void DiceBattleDice::decide(const std::vector<int>& faces) {
    onDecideDice(faces);
    showCutIn(faces);
}

void DiceBattleDice::showCutIn(const std::vector<int>& faces) {
    _isThrown = true;
    _layer->hideDice();
    onShowFaces();
    auto* cutIn = make<CSDiceBattleDiceCutIn>(faces);
    addChild(cutIn);
    cutIn->getActionTimeline()->setSpeed(_isSpeedUp ? 2.f : 1.f);
    cutIn->playAnimation("cutin", false, [this] { onPlayedCutIn(); });
}

void DiceBattleDice::hide() {
    _layer->hide([this] { removeFromParent(); });
}
