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

static constexpr float scrollSeconds = 0.3f;  // the time in which the view scrolls back to the party

// The layer of the dice has a switch for automatic throws. While that is shown, hides what is in its place: the photo
// button or, on an event's board, a banner.
static void makeRoomForAutoSwitch(CSMapScene* hud, bool isSwitchShown) {
    Node* banner = find(hud, "//node_eve_gacha_banner2");
    Node* inPlaceOfSwitch = banner ? banner : hud->getButton("//btn_camera");
    inPlaceOfSwitch->setVisible(!isSwitchShown);
}

// Called for each new phase of a turn. Sets what the player can use now: between turns the board, the menu and the
// view; during a turn only the view, and only while they choose a direction.
void BoardScene::enterPhase(TurnPhase phase) {
    _phase = phase;
    const bool isTurnOver = phase == TurnPhase::BetweenTurns;
    map()->setIgnoringTouches(!isTurnOver);
    getMenu()->getBtnOpen()->setTouchEnabled(isTurnOver);
    // In the tutorial the view stays where it is: new players would swipe the arrows out of sight, and could not return
    // to them, as the button for that is still locked.
    const bool canLookAhead = phase == TurnPhase::Choosing && common()->isMainTutorialFinished();
    _camera->setGestureEnabled(isTurnOver || canLookAhead);

    const bool isDiceLayerOpen = phase == TurnPhase::Aiming || phase == TurnPhase::Throwing;
    makeRoomForAutoSwitch(_hud, isDiceLayerOpen);

    // From the throw until storeTurn(), nothing is saved. If the game is killed meanwhile, the player has the die back.
    const bool hasThrown = phase == TurnPhase::Throwing || phase == TurnPhase::Walking;
    if (hasThrown) game()->setIsPreventingSave(true);
}

// ---- The throw ----

// Called when the player taps the button for the dice.
void BoardScene::onTapThrowDice() {
    if (_phase == TurnPhase::Choosing) return _camera->doZoomOutToCenter(scrollSeconds);  // shows the arrows again
    if (!isBetweenTurns()) return;
    const bool isLeaving = leaveIfEventClosed();
    if (isLeaving) return;
    // When a collaboration has begun or ended, an alert says so, and its button restarts the game.
    const bool mustRestart = showCollaboPopup();
    if (mustRestart) return;
    if (!sugoroku()->canThrowDice()) return _hud->updateRequestDiceRecoveryUI();  // the party's leader offers new dice
    showDiceLayer(player().is_auto_dice_mode);
}

// Shows the layer on which the player throws a die by flicking it upwards. If `isAutomatic`, the game throws by itself.
// The player can still switch to that, or cancel the throw, as long as the die is not thrown.
void BoardScene::showDiceLayer(bool isAutomatic) {
    enterPhase(TurnPhase::Aiming);
    _dice = make<CSBgDice>();
    addChild(_dice, DiceLayer);
    _dice->onTapAutoSwitch = [this](bool isOn) {
        SettingService::setAutoDice(isOn);
        const bool isThrown = _phase != TurnPhase::Aiming;  // then the switch only counts for the next turn
        if (isOn && !isThrown) throwAutomatically();
    };
    _dice->onTapCancel = [this] {
        _dice = nullptr;
        enterPhase(TurnPhase::BetweenTurns);
    };
    _dice->onThrowDice = [this] { spendDice(); };
    if (!isAutomatic) _dice->setDiceField(make<DiceField>());  // the rolling die, which automatic throws do not show
    _dice->setAutoModeSwitchVisible(true);
    _dice->setAutoMode(isAutomatic);
    _dice->show();
    if (isAutomatic) throwAutomatically();
}

// Throws without showing a rolling die: the number is drawn at once.
void BoardScene::throwAutomatically() {
    _dice->setAutoMode(true);
    spendDice();
    const int steps = PWUtils::MathUtil::getRandomInteger(1, 6);
    onDecideDiceSteps(steps);
}

// Called when the player throws the die. If the board's event has closed in the meantime, the throw does not count.
void BoardScene::spendDice() {
    const bool isLeaving = leaveIfEventClosed();
    if (isLeaving) {
        _dice->hide();
        _dice = nullptr;
        return enterPhase(TurnPhase::BetweenTurns);
    }
    enterPhase(TurnPhase::Throwing);
    sugoroku()->decreaseDiceCount();
    _hud->updateDiceCount();
}

// Called when the throw has brought a number. Shows the number, closes the layer of the die, and then lets the party
// walk.
void BoardScene::onDecideDiceSteps(int steps) {
    const bool doesThrowCount = _dice;  // spendDice() removes the die when the event has closed
    if (!doesThrowCount) return;
    sugoroku()->saveStepCount(steps);
    _dice->hideDice();  // only the die: its layer shows the number of steps now, and closes after that
    auto walk = [this, steps] {
        _dice = nullptr;
        startMoveCaravan(steps);
    };
    auto closeLayerAndWalk = [this, walk] { _dice->hide(walk); };
    constexpr int inFront = 2;
    auto* cutin = make<CSDiceCutin>(steps);
    _dice->addChild(cutin, inFront);
    cutin->show(closeLayerAndWalk);
}

// ---- The walk ----

void BoardScene::startMoveCaravan(int steps, Start start) {
    walkWhenPartyIsVisible([this, steps, start] { map()->moveCaravan(steps, /*atOnce=*/start == Start::AtOnce); });
}

void BoardScene::resumeWalking(Indication direction) {
    walkWhenPartyIsVisible([this, direction] { map()->continueWalk(direction); });
}

// Before the party walks, scrolls back to it: the player may have looked at another part of the board.
void BoardScene::walkWhenPartyIsVisible(std::function<void()> walk) {
    enterPhase(TurnPhase::Walking);
    if (_camera->isCaravanOutOfScreen())
        _camera->doZoomOutToCenter(scrollSeconds, std::move(walk));
    else
        walk();
}

// Called when the party stops. With steps left at a junction, or before the first steps to a new destination, the
// player chooses a direction. Otherwise the walk is over.
void BoardScene::onCaravanStop() {
    updateDistanceToGoal();
    const bool hasStepsLeft = map()->getStepCountLeft() > 0;
    const bool isAtJunction = map()->isAtJunction() && !map()->isStoppedBySquare();
    const bool isStartOfTrip = map()->isFirstMoveAfterRoulette();  // the roulette has drawn a new destination
    const bool canChooseDirection = isAtJunction || isStartOfTrip;
    if (canChooseDirection && hasStepsLeft)
        askForDirection();
    else
        onReachedDestination();
}

// Shows an arrow for each direction in which the party can go. If the player has scrolled away from the party, first
// scrolls back.
void BoardScene::askForDirection() {
    if (!_camera->isCaravanInView()) return _camera->doZoomOutToCenter(scrollSeconds, [this] { askForDirection(); });
    std::optional<int> stepsLeft;  // shown with the arrows, but only at junctions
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

// Called when the walk is over. Starts the effect of the party's square. If nothing more can happen in this turn, also
// stores the turn.
void BoardScene::onReachedDestination() {
    enterPhase(TurnPhase::OnSquare);
    const GimmickGID square = map()->getCurrSquareGID();
    const bool isGoal = map()->grid().isGoal(map()->getCaravanPos());
    const bool worksForThisParty = sugoroku()->canFireSquareEffect(square);  // some squares need a certain leader
    const bool hasEffectStarted = worksForThisParty && map()->showGimmickActionIfNeeded();  // calls startEffect()
    if (!hasEffectStarted) return onFinishMove();

    // Now the turn is stored, together with what the square has given. But the turn may not be over: the effect may
    // have let the party walk on or opened another screen, which begins a new phase. Or the player still has to answer
    // a question or see a story. The arrival at the goal is stored in any case: after a restart, the game goes on with
    // it.
    const bool isTurnOver = _phase == TurnPhase::OnSquare && map()->getStepCountLeft() == 0;
    const bool isStoredNow = isTurnOver && !squareKindOf(square).isStoredLater;
    if (isGoal || isStoredNow) game()->storeTurn();
}

void BoardScene::onFinishMove() {
    common()->countUpDailyDiceCount();
    endTurn();
    showPopupInterstitialIfDiceCountLeft();
}

// Stores the turn. From now on, the player can throw again or leave the board.
void BoardScene::endTurn() {
    map()->clearStepCountLeft();  // a square may have ended the walk early
    game()->storeTurn();
    rooms()->updateVisitPlan();  // plans the visits that were due during the turn, when nothing can be stored
    enterPhase(TurnPhase::BetweenTurns);
}
