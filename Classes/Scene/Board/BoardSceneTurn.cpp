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

// Nothing is saved until the party has arrived, so that a throw and its outcome are stored together.
void BoardScene::enter(Turn turn) {
    _turn = turn;
    map()->setIgnoringTouches(turn != Turn::Resting);
    // A newcomer would swipe the arrows out of sight, and the button that leads back to them is still locked.
    const bool canLookAhead = turn == Turn::Choosing && common()->isMainTutorialFinished();
    _camera->setGestureEnabled(turn == Turn::Resting || canLookAhead);
    getMenu()->getBtnOpen()->setTouchEnabled(turn == Turn::Resting);
    const bool areDiceInHand = turn == Turn::Aiming || turn == Turn::Throwing;
    // The switch for automatic throws lies on the camera's button, or on the banner of an event.
    Node* banner = find(_hud, "//node_eve_gacha_banner2");
    (banner ? banner : _hud->getButton("//btn_camera"))->setVisible(!areDiceInHand);
    if (turn == Turn::Throwing || turn == Turn::Walking) game()->setIsPreventingSave(true);
}

// ---- The throw ----

void BoardScene::onTapThrowDice() {
    if (_turn == Turn::Choosing) return _camera->doZoomOutToCenter(0.3f);  // the arrows wait beside the party
    if (!isAtRest() || leaveIfClosed() || showCollaboPopup()) return;
    if (!sugoroku()->canThrowDice()) return _hud->updateRequestDiceRecoveryUI();
    showDiceLayer(player().is_auto_dice_mode);
}

void BoardScene::showDiceLayer(bool automatic) {
    enter(Turn::Aiming);
    _dice = make<CSBgDice>();
    addChild(_dice, DiceLayer);
    _dice->onTapAutoSwitch = [this](bool isOn) {
        SettingService::setAutoDice(isOn);
        if (isOn && _turn == Turn::Aiming) throwAutomatically();
    };
    _dice->onTapCancel = [this] {
        _dice = nullptr;
        enter(Turn::Resting);
    };
    _dice->onThrowDice = [this] { spendDice(); };
    if (!automatic) _dice->setDiceField(make<DiceField>());
    _dice->setAutoModeSwitchVisible(true);
    _dice->setAutoMode(automatic);
    _dice->show();
    if (automatic) throwAutomatically();
}

void BoardScene::throwAutomatically() {
    _dice->setAutoMode(true);
    spendDice();
    onDecideDiceSteps(PWUtils::MathUtil::getRandomInteger(1, 6));
}

// The die is put back when the board has closed while the player held it.
void BoardScene::spendDice() {
    if (leaveIfClosed()) {
        std::exchange(_dice, nullptr)->hide();
        return enter(Turn::Resting);
    }
    enter(Turn::Throwing);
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
            startMoveCaravan(steps);
        });
    });
}

// ---- The walk ----

void BoardScene::startMoveCaravan(int steps, Start start) {
    afterFindingCaravan([this, steps, start] { map()->moveCaravan(steps, start == Start::AtOnce); });
}

void BoardScene::resumeWalking(Indication choice) {
    afterFindingCaravan([this, choice] { map()->continueWalk(choice); });
}

// Brings the party back into view first, since the player may have scrolled away.
void BoardScene::afterFindingCaravan(std::function<void()> then) {
    enter(Turn::Walking);
    if (_camera->isCaravanOutOfScreen())
        _camera->doZoomOutToCenter(0.3f, std::move(then));
    else
        then();
}

void BoardScene::onCaravanStop() {
    updateDistanceToGoal();
    const bool isAtChoice = map()->isFirstMoveAfterRoulette() || (map()->isAtJunction() && !map()->isStoppedBySquare());
    if (map()->getStepCountLeft() > 0 && isAtChoice) return showArrows();
    onReachedDestination();
}

void BoardScene::showArrows() {
    if (!_camera->showsCaravan()) return _camera->doZoomOutToCenter(0.3f, [this] { showArrows(); });
    std::optional<int> stepsLeft;
    if (map()->isAtJunction()) stepsLeft = map()->getStepCountLeft();
    _arrows = make<CSBgArrow>(map()->getArrows(), getWayToGoal(), stepsLeft);
    addChild(_arrows, Arrows);
    _arrows->onChoose = [this](Indication choice) {
        auto* arrows = std::exchange(_arrows, nullptr);
        if (!arrows) return;
        enter(Turn::Walking);
        arrows->hide([this, choice] { resumeWalking(choice); });
    };
    _arrows->show(_camera->getCaravanOnScreen());
    enter(Turn::Choosing);  // the player may look where the ways lead
}

// The party has arrived, or a square has stopped it on its way.
void BoardScene::onReachedDestination() {
    enter(Turn::OnSquare);
    const GimmickGID square = map()->getCurrSquareGID();
    const bool isGoal = map()->grid().isGoal(map()->getCaravanPos());
    if (!sugoroku()->canFireSquareEffect(square) || !map()->showGimmickActionIfNeeded()) return onFinishMove();
    // What the square gives is stored together with the throw; so is the arrival at the goal, as the next start goes on
    // with it. While the party still has steps to walk, the throw is not over.
    const bool hasArrived = _turn == Turn::OnSquare && map()->getStepCountLeft() == 0;
    if (isGoal || (hasArrived && !squareKindOf(square).isStoredLater)) game()->storeTurn();
}

void BoardScene::onFinishMove() {
    common()->countUpDailyDiceCount();
    comeToRest();
    showPopupInterstitialIfDiceCountLeft();
}

void BoardScene::comeToRest() {
    map()->clearStepCountLeft();
    game()->storeTurn();
    rooms()->updateVisitPlan();  // which waits during a throw
    enter(Turn::Resting);
}
