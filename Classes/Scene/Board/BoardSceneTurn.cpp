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

static void makeRoomForAutoSwitch(CSMapScene* hud, bool isSwitchShown) {
    Node* banner = find(hud, "//node_eve_gacha_banner2");
    Node* inPlaceOfSwitch = banner ? banner : hud->getButton("//btn_camera");
    inPlaceOfSwitch->setVisible(!isSwitchShown);
}

// In the tutorial, the player cannot look around while choosing a direction: the arrows might get out of sight, and the
// button that scrolls back to them is still locked.
bool BoardScene::canLookAround() const {
    const bool canLookAhead = _phase == TurnPhase::Choosing && common()->isMainTutorialFinished();
    return isBetweenTurns() || canLookAhead;
}

// A turn has several phases, from the throw of the die to the effect of the party's square. Until it ends, the player
// must neither leave the board by the menu nor tap its ads.
void BoardScene::enterPhase(TurnPhase phase) {
    _phase = phase;
    map()->setIgnoringTouches(!isBetweenTurns());
    getMenu()->getBtnOpen()->setTouchEnabled(isBetweenTurns());
    _camera->setGestureEnabled(canLookAround());
    const bool isDiceLayerOpen = phase == TurnPhase::Aiming || phase == TurnPhase::Throwing;
    makeRoomForAutoSwitch(_hud, isDiceLayerOpen);

    // Nothing is saved until storeTurn(): if the game is killed before that, the player has the die back.
    const bool hasThrown = phase == TurnPhase::Throwing || phase == TurnPhase::Walking;
    if (hasThrown) game()->setIsPreventingSave(true);
}

// ---- The throw ----

void BoardScene::onTapThrowDice() {
    // While the player chooses a direction, the button scrolls back to the party and its arrows.
    if (_phase == TurnPhase::Choosing) return _camera->doZoomOutToCenter(scrollSeconds);
    if (!isBetweenTurns()) return;
    const bool isLeaving = leaveIfEventClosed();
    if (isLeaving) return;
    const bool mustRestart = showCollaboPopup();  // true if a collaboration with another brand has begun or ended
    if (mustRestart) return;
    if (sugoroku()->canThrowDice())
        showDiceLayer(player().is_auto_dice_mode);
    else
        _hud->updateRequestDiceRecoveryUI();  // the party's leader offers new dice
}

// The player throws the die by flicking it upwards. If `isAutomatic`, the game throws at once, and no die rolls.
void BoardScene::showDiceLayer(bool isAutomatic) {
    enterPhase(TurnPhase::Aiming);
    _dice = make<CSBgDice>();
    addChild(_dice, DiceLayer);
    _dice->onTapAutoSwitch = [this](bool isOn) { onTapAutoSwitch(isOn); };
    _dice->onTapCancel = [this] { onTapCancelThrow(); };
    _dice->onThrowDice = [this] { spendDice(); };
    if (!isAutomatic) _dice->setDiceField(make<DiceField>());
    _dice->setAutoModeSwitchVisible(true);
    _dice->setAutoMode(isAutomatic);
    _dice->show();
    if (isAutomatic) throwAutomatically();
}

// Once the die is thrown, the switch counts from the next turn on.
void BoardScene::onTapAutoSwitch(bool isOn) {
    SettingService::setAutoDice(isOn);
    const bool isThrown = _phase != TurnPhase::Aiming;
    if (isOn && !isThrown) throwAutomatically();
}

void BoardScene::onTapCancelThrow() {
    _dice = nullptr;
    enterPhase(TurnPhase::BetweenTurns);
}

void BoardScene::throwAutomatically() {
    _dice->setAutoMode(true);
    spendDice();
    const int steps = PWUtils::MathUtil::getRandomInteger(1, 6);
    onDecideDiceSteps(steps);
}

// Called when the player throws the die. The event may have closed since the die appeared: then the throw does not
// count.
void BoardScene::spendDice() {
    const bool isLeaving = leaveIfEventClosed();
    if (isLeaving) {
        _dice->hide();
        _dice = nullptr;  // so onDecideDiceSteps() will ignore the throw
        return enterPhase(TurnPhase::BetweenTurns);
    }
    enterPhase(TurnPhase::Throwing);
    sugoroku()->decreaseDiceCount();
    _hud->updateDiceCount();
}

// The throw is decided: the player sees the number, and then the party walks.
void BoardScene::onDecideDiceSteps(int steps) {
    if (!_dice) return;                // the board's event had just closed, so spendDice() has put the die away
    sugoroku()->saveStepCount(steps);  // counts them towards the trip's total
    _dice->hideDice();
    constexpr int inFront = 2;
    auto* number = make<CSDiceCutin>(steps);
    _dice->addChild(number, inFront);
    number->show([this, steps] { closeDiceLayerAndWalk(steps); });
}

void BoardScene::closeDiceLayerAndWalk(int steps) {
    _dice->hide([this, steps] {
        _dice = nullptr;
        startMoveCaravan(steps);
    });
}

// ---- The walk ----

void BoardScene::startMoveCaravan(int steps, Start start) {
    scrollToPartyAndWalk([this, steps, start] { map()->moveCaravan(steps, /*atOnce=*/start == Start::AtOnce); });
}

void BoardScene::resumeWalking(Indication direction) {
    scrollToPartyAndWalk([this, direction] { map()->continueWalk(direction); });
}

// The player may have looked at another part of the board.
void BoardScene::scrollToPartyAndWalk(std::function<void()> walk) {
    enterPhase(TurnPhase::Walking);
    if (_camera->isCaravanOutOfScreen())
        _camera->doZoomOutToCenter(scrollSeconds, std::move(walk));
    else
        walk();
}

// Called when the party stops, and when a trip begins, before its first step. If the party has steps left at a junction
// or at the start of a trip, the player chooses a direction. Otherwise the walk is over: the party has used up its
// steps, or a square has stopped it earlier.
void BoardScene::onCaravanStop() {
    updateDistanceToGoal();
    const bool hasStepsLeft = map()->getStepCountLeft() > 0;
    const bool isAtJunction = map()->isAtJunction() && !map()->isStoppedBySquare();
    const bool isStartOfTrip = map()->isFirstMoveAfterRoulette();  // the roulette has chosen a new destination
    const bool canChooseDirection = isAtJunction || isStartOfTrip;
    if (canChooseDirection && hasStepsLeft)
        askForDirection();
    else
        onReachedDestination();  // of this walk, not of the trip
}

// At a junction, and when a trip begins, the player chooses where the party goes.
void BoardScene::askForDirection() {
    if (!_camera->isCaravanInView()) {
        _camera->doZoomOutToCenter(scrollSeconds, [this] { askForDirection(); });
        return;
    }
    // The arrows also show how many steps are left, but only at a junction. When a trip begins, they appear right after
    // the throw, and the player still knows the number on the die.
    std::optional<int> stepsLeft;
    if (map()->isAtJunction()) stepsLeft = map()->getStepCountLeft();
    _arrows = make<CSBgArrow>(map()->getArrows(), getDirectionToGoal(), stepsLeft);
    _arrows->onChoose = [this](Indication direction) { onChooseDirection(direction); };
    addChild(_arrows, Arrows);
    _arrows->show(_camera->getCaravanOnScreen());
    enterPhase(TurnPhase::Choosing);
}

void BoardScene::onChooseDirection(Indication direction) {
    if (!_arrows) return;  // the player has tapped a second arrow
    CSBgArrow* arrows = std::exchange(_arrows, nullptr);
    enterPhase(TurnPhase::Walking);
    arrows->hide([this, direction] { resumeWalking(direction); });
}

// The party's walk is over, at the trip's destination or before. Now the square on which it stands does something.
void BoardScene::onReachedDestination() {
    enterPhase(TurnPhase::OnSquare);
    const GimmickGID square = map()->getCurrSquareGID();
    const bool isGoal = map()->grid().isGoal(map()->getCaravanPos());  // asked now, as the effect may move the party
    const bool worksForThisParty = sugoroku()->canFireSquareEffect(square);  // some squares need a certain leader
    if (!worksForThisParty) return onFinishMove();
    // The object on the square sends a GameEvent, on which this scene calls startEffect().
    const bool hasEffectStarted = map()->showGimmickActionIfNeeded();
    if (!hasEffectStarted) return onFinishMove();
    // Stores the turn before the effect has ended, so that the player keeps it even if the game is killed now. On some
    // squares, this has to wait for the end of the effect. It need not wait at the trip's destination: after a restart,
    // the party arrives there again.
    if (isGoal || canStoreDuringEffect(square)) game()->storeTurn();
}

bool BoardScene::canStoreDuringEffect(GimmickGID square) const {
    if (_phase != TurnPhase::OnSquare) return false;  // the effect has already ended, and the turn may be over
    if (map()->getStepCountLeft() > 0) return false;  // after the effect, the party walks on
    return !squareKindOf(square).isStoredLater;       // else the effect stores the turn
}

void BoardScene::onFinishMove() {
    common()->countUpDailyDiceCount();
    endTurn();
    showPopupInterstitialIfDiceCountLeft();
}

void BoardScene::endTurn() {
    map()->clearStepCountLeft();  // a square may have ended the walk early
    game()->storeTurn();
    rooms()->updateVisitPlan();  // not possible during a turn
    enterPhase(TurnPhase::BetweenTurns);
}
