// BoardScene: one turn, from the throw to the end of the walk.
#include "Csb/SugorokuScene/Map/CSDiceCutin.h"
#include "DataModel/Game/PlayerEntity.h"
#include "Scene/Board/BoardScene.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Game/CommonService.h"
#include "Utils/MathUtil.h"

using namespace engine;

void BoardScene::setAtRest(bool isAtRest) {
    _isAtRest = isAtRest;
    _camera->setGestureEnabled(isAtRest);
    getMenu()->getBtnOpen()->setTouchEnabled(isAtRest);
}

// ---- The throw ----

void BoardScene::onTapThrowDice() {
    if (!canLeave() || showCollaboPopup()) return;
    if (!sugoroku()->canThrowDice()) return _hud->updateRequestDiceRecoveryUI();
    showDiceLayer(player().is_auto_dice_mode);
}

void BoardScene::showDiceLayer(bool automatic) {
    _dice = make<CSBgDice>();
    addChild(_dice, DiceLayer);
    getMenu()->getBtnOpen()->setTouchEnabled(false);
    _dice->onTapAutoSwitch = [this](bool isOn) {
        player().is_auto_dice_mode = isOn;
        if (isOn && !_isThrowing) throwAutomatically();
    };
    _dice->onTapCancel = [this] {
        _dice = nullptr;
        setAtRest(true);
    };
    _dice->onThrowDice = [this] {
        _isThrowing = true;
        setAtRest(false);
        spendDice();
    };
    if (!automatic) _dice->setDiceField(make<DiceField>());
    _dice->setAutoModeSwitchVisible(true);
    _dice->setAutoMode(automatic);
    _dice->show();
    if (automatic) throwAutomatically();
}

void BoardScene::throwAutomatically() {
    _isThrowing = true;
    _dice->setAutoMode(true);
    setAtRest(false);
    spendDice();
    onDecideDiceSteps(PWUtils::MathUtil::getRandomInteger(1, 6));
}

// Nothing is saved until the party has arrived, so that a throw and its outcome are stored together.
void BoardScene::spendDice() {
    game()->setIsPreventingSave(true);
    sugoroku()->decreaseDiceCount();
    _hud->updateDiceCount();
}

void BoardScene::onDecideDiceSteps(int steps) {
    if (!_dice) return;
    sugoroku()->saveStepCount(steps);
    _dice->hideDice();
    auto* cutin = make<CSDiceCutin>(steps);
    _dice->addChild(cutin, 2);
    cutin->show([this, steps] {
        _dice->hide([this, steps] {
            _dice = nullptr;
            _isThrowing = false;
            startMoveCaravan(steps);
        });
    });
}

// ---- The walk ----

void BoardScene::startMoveCaravan(int steps, Start start) {
    afterFindingCaravan([this, steps, start] { map()->moveCaravan(steps, start == Start::AtOnce); });
}

void BoardScene::resumeWalking() {
    afterFindingCaravan([this] { map()->walkOn(); });
}

// Brings the party back into view first, since the player may have scrolled away.
void BoardScene::afterFindingCaravan(std::function<void()> then) {
    setAtRest(false);
    if (_camera->isCaravanOutOfScreen())
        _camera->doZoomOutToCenter(0.3f, std::move(then));
    else
        then();
}

void BoardScene::onCaravanStop() {
    updateDistanceToGoal();
    bool isStepLeft = map()->getStepCountLeft() > 0;
    if (isStepLeft && map()->isFirstMoveAfterRoulette()) return showArrows();
    if (isStepLeft && map()->isCharaMysterySquare())
        return startMysteryEffect(map()->getCurrSquareGID(), map()->grid().square(map()->getCaravanPos())->properties);
    if (isStepLeft && map()->isAtJunction()) return showArrows();
    onReachedDestination();
}

void BoardScene::showArrows() {
    std::optional<int> stepsLeft;
    if (map()->isAtJunction()) stepsLeft = map()->getStepCountLeft();
    _arrows = make<CSBgArrow>(map()->getArrows(), getWayToGoal(), stepsLeft);
    addChild(_arrows, Arrows);
    _arrows->onChoose = [this](Indication choice) {
        auto* arrows = std::exchange(_arrows, nullptr);
        if (!arrows) return;
        _camera->setGestureEnabled(false);
        arrows->hide([this, choice] { map()->walkOn(choice); });
    };
    auto show = [this] {
        _camera->setGestureEnabled(true);  // the player may look where the ways lead
        _arrows->setCaravanPos(_camera->getCaravanOnScreen());
        _arrows->show();
    };
    if (_camera->isAtRest())
        show();
    else
        _camera->doZoomOutToCenter(0.3f, show);
}

void BoardScene::onReachedDestination() {
    // At the goal, saving waits for the change of scene that follows.
    if (!map()->grid().isGoal(map()->getCaravanPos())) save();
    if (!sugoroku()->canFireSquareEffect(map()->getCurrSquareGID()) || !map()->showGimmickActionIfNeeded())
        onFinishMove();
}

void BoardScene::onFinishMove() {
    common()->countUpDailyDiceCount();
    comeToRest();
    showPopupInterstitialIfDiceCountLeft();
}

void BoardScene::comeToRest() {
    map()->clearStepCountLeft();
    save();
    setAtRest(true);
}

void BoardScene::save() {
    game()->setIsPreventingSave(false);
    game()->savePlayerData();
}
