// BoardScene: one turn, from the throw to the end of the walk.
#include "Csb/SugorokuScene/Map/CSDiceCutin.h"
#include "DataModel/Game/PlayerEntity.h"
#include "Scene/Board/BoardScene.h"
#include "Service/Board/Squares.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/SettingService.h"
#include "Service/Room/RoomService.h"
#include "Utils/MathUtil.h"

using namespace engine;

static constexpr float scrollSeconds = 0.3f;  // back to the party

void BoardScene::enterPhase(TurnPhase phase) {
    _phase = phase;
    const bool isResting = phase == TurnPhase::Resting;
    map()->setIgnoringTouches(!isResting);
    getMenu()->getBtnOpen()->setTouchEnabled(isResting);
    // Not in the tutorial: a newcomer would swipe the arrows out of sight, and the button that leads back to them is
    // still locked.
    const bool canLookAhead = phase == TurnPhase::Choosing && common()->isMainTutorialFinished();
    _camera->setGestureEnabled(isResting || canLookAhead);

    // While the dice are shown, the switch for automatic throws takes the place of the camera's button or, on an
    // event's board, of a banner.
    const bool areDiceShown = phase == TurnPhase::Aiming || phase == TurnPhase::Throwing;
    Node* banner = find(_hud, "//node_eve_gacha_banner2");
    Node* covered = banner ? banner : _hud->getButton("//btn_camera");
    covered->setVisible(!areDiceShown);

    // From the throw on, nothing is saved until storeTurn(), so that the throw and its outcome are stored together.
    if (phase == TurnPhase::Throwing || phase == TurnPhase::Walking) game()->setIsPreventingSave(true);
}

// ---- The throw ----

void BoardScene::onTapThrowDice() {
    if (_phase == TurnPhase::Choosing) return _camera->doZoomOutToCenter(scrollSeconds);  // back to the arrows
    if (!isAtRest() || leaveIfClosed() || showCollaboPopup()) return;
    if (!sugoroku()->canThrowDice()) return _hud->updateRequestDiceRecoveryUI();
    showDiceLayer(player().is_auto_dice_mode);
}

void BoardScene::showDiceLayer(bool isAutomatic) {
    enterPhase(TurnPhase::Aiming);
    _dice = make<CSBgDice>();
    addChild(_dice, DiceLayer);
    _dice->onTapAutoSwitch = [this](bool isOn) {
        SettingService::setAutoDice(isOn);
        if (isOn && _phase == TurnPhase::Aiming) throwAutomatically();
    };
    _dice->onTapCancel = [this] {
        _dice = nullptr;
        enterPhase(TurnPhase::Resting);
    };
    _dice->onThrowDice = [this] { spendDice(); };
    if (!isAutomatic) _dice->setDiceField(make<DiceField>());
    _dice->setAutoModeSwitchVisible(true);
    _dice->setAutoMode(isAutomatic);
    _dice->show();
    if (isAutomatic) throwAutomatically();
}

void BoardScene::throwAutomatically() {
    _dice->setAutoMode(true);
    spendDice();
    const int steps = PWUtils::MathUtil::getRandomInteger(1, 6);
    onDecideDiceSteps(steps);
}

void BoardScene::spendDice() {
    const bool hasClosed = leaveIfClosed();
    if (hasClosed) {  // while the player was aiming: the throw does not count
        _dice->hide();
        _dice = nullptr;
        return enterPhase(TurnPhase::Resting);
    }
    enterPhase(TurnPhase::Throwing);
    sugoroku()->decreaseDiceCount();
    _hud->updateDiceCount();
}

void BoardScene::onDecideDiceSteps(int steps) {
    if (!_dice) return;  // the throw did not count
    sugoroku()->saveStepCount(steps);
    _dice->hideDice();
    auto walk = [this, steps] {
        _dice = nullptr;
        startMoveCaravan(steps);
    };
    auto* cutin = make<CSDiceCutin>(steps);
    _dice->addChild(cutin, 2);
    cutin->show([this, walk] { _dice->hide(walk); });
}

// ---- The walk ----

void BoardScene::startMoveCaravan(int steps, Start start) {
    beginWalking([this, steps, start] { map()->moveCaravan(steps, start == Start::AtOnce); });
}

void BoardScene::resumeWalking(Indication direction) {
    beginWalking([this, direction] { map()->continueWalk(direction); });
}

// Calls `walk` when the party is in view: the player may have scrolled away from it.
void BoardScene::beginWalking(std::function<void()> walk) {
    enterPhase(TurnPhase::Walking);
    if (_camera->isCaravanOutOfScreen())
        _camera->doZoomOutToCenter(scrollSeconds, std::move(walk));
    else
        walk();
}

void BoardScene::onCaravanStop() {
    updateDistanceToGoal();
    const bool isAtJunction = map()->isAtJunction() && !map()->isStoppedBySquare();
    const bool hasToChoose = isAtJunction || map()->isFirstMoveAfterRoulette();
    if (hasToChoose && map()->getStepCountLeft() > 0)
        showArrows();
    else
        onReachedDestination();
}

void BoardScene::showArrows() {
    if (!_camera->showsCaravan()) return _camera->doZoomOutToCenter(scrollSeconds, [this] { showArrows(); });
    std::optional<int> stepsLeft;
    if (map()->isAtJunction()) stepsLeft = map()->getStepCountLeft();
    _arrows = make<CSBgArrow>(map()->getArrows(), getDirectionToGoal(), stepsLeft);
    addChild(_arrows, Arrows);
    _arrows->onChoose = [this](Indication direction) {
        CSBgArrow* arrows = std::exchange(_arrows, nullptr);
        if (!arrows) return;  // a second tap
        enterPhase(TurnPhase::Walking);
        arrows->hide([this, direction] { resumeWalking(direction); });
    };
    _arrows->show(_camera->getCaravanOnScreen());
    enterPhase(TurnPhase::Choosing);
}

// Called when the party has walked all its steps, or a square has stopped it before.
void BoardScene::onReachedDestination() {
    enterPhase(TurnPhase::OnSquare);
    const GimmickGID square = map()->getCurrSquareGID();
    const bool isGoal = map()->grid().isGoal(map()->getCaravanPos());
    const bool hasEffect = sugoroku()->canFireSquareEffect(square) && map()->showGimmickActionIfNeeded();
    if (!hasEffect) return onFinishMove();

    // The effect has begun, and may already have sent the party on or opened another screen. If not, what the square
    // has given is stored together with the throw. The arrival at the goal is stored in any case: after a restart, the
    // game goes on with it.
    const bool isTurnOver = _phase == TurnPhase::OnSquare && map()->getStepCountLeft() == 0;
    const bool isStoredNow = isTurnOver && !squareKindOf(square).isStoredLater;
    if (isGoal || isStoredNow) game()->storeTurn();
}

void BoardScene::onFinishMove() {
    common()->countUpDailyDiceCount();
    endTurn();
    showPopupInterstitialIfDiceCountLeft();
}

void BoardScene::endTurn() {
    map()->clearStepCountLeft();
    game()->storeTurn();
    rooms()->updateVisitPlan();  // during the turn, it does nothing
    enterPhase(TurnPhase::Resting);
}
