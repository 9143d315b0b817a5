// BoardScene: the effects of the squares that every board has.
#include "Csb/SugorokuScene/Goal/GoalEffect.h"
#include "Csb/SugorokuScene/Map/CSCutinBlomp.h"
#include "Csb/SugorokuScene/Map/CSCutinTandy.h"
#include "GameEvents.h"
#include "Scene/Board/BoardScene.h"
#include "Service/Board/Squares.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Story/StoryInvokeService.h"
#include "Utils/Random.h"
#include "engine/base/Frame.h"
#include "engine/base/Log.h"

using namespace engine;
using Effect = MysterySquareEntity;
using SquareType = CSSquareCutin::SquareType;

// Tells the player what a square has given. The square's effect ends when they have closed the cut-in.
CSSquareCutin* BoardScene::showCutin(SquareType type, const SquareReport& report, int eventId) {
    auto* cutin = make<CSSquareCutin>(type, eventId);
    cutin->updateUI(report);
    cutin->onHide = [this] { endEventEffect(); };
    return showPopup(cutin, Effects);
}

// Called when the party has stopped on a square. `gid` is the kind of the square, and `square` holds what the board's
// map says about this one square, such as how much money it gives.
void BoardScene::startEffect(GimmickGID gid, const Value& square) {
    using enum GimmickGID;
    switch (gid) {
    case Lucky: return startLuckyEffect(square);
    case Dice: return startDiceEffect();
    case Quize: return leaveBoardFor(SceneType::Quize, TransitionPW::Type::Question);
    case Video: return startVideoEffect(square);
    // Mystery squares that need a certain leader come here, too. Only the number in `square` tells them apart.
    case Mystery: {
        const auto kindOfMystery = GimmickGID(square["gid"].asInt());
        return startMysteryEffect(kindOfMystery, square["probList"].asMap());
    }
    case Goal: return startGoalEffect(square["dest_id"].asInt());
    default: onFinishMove();  // the square does nothing on this type of board
    }
}

// Called when the player has seen what the square has done. Lets the party walk on, or ends the turn.
void BoardScene::endEventEffect() {
    map()->showGimmickActionAfterEvent();  // plays the last animation of the object on the square
    // Some squares stop a party that still has steps to walk.
    const bool hasStepsLeft = map()->isStoppedBySquare() && map()->getStepCountLeft() > 0;
    if (hasStepsLeft)
        resumeWalking();
    else
        onFinishMove();
}

// Gives the player money, and shows how much.
void BoardScene::startLuckyEffect(const Value& square) {
    using Category = SugorokuService::LuckySquareType;
    const Category category = Category(square["category"].asInt());
    if (category == Category::Given) {  // the board's map sets the amount
        showCutin(SquareType::Lucky, sugoroku()->grantLuckyMoney(square["earnings"].asInt()));
    } else if (category == Category::Drawn) {  // the amount is random
        showCutin(SquareType::LuckyDrawn, sugoroku()->grantRandomMoney());
    } else {
        logError("A lucky square has the unknown category %d", static_cast<int>(category));
        onFinishMove();
    }
}

void BoardScene::startDiceEffect() {
    showCutin(SquareType::Dice, sugoroku()->grantRandomDice())->onHide = [this] { endTurn(); };
    _hud->updateDiceCount();
}

// ---- Mystery squares: some of them also work when the party only passes, with steps left ----

// Chooses at random what the mystery square does, such as more steps or money, and shows this effect in a cut-in that
// covers the board. `ownWeights` says which effects are more or less likely on this square.
void BoardScene::startMysteryEffect(GimmickGID square, const Value::Map& ownWeights) {
    const bool isLastStep = map()->getStepCountLeft() == 0;
    const MysterySquareEntity effect =
        sugoroku()->getMysterySquareInfo(square, map()->isAtJunction(), isLastStep, ownWeights);
    const bool needsCertainLeader = square != GimmickGID::Mystery;
    const SquareReport noTextYet;
    CSSquareCutin* cutin = showCutin(needsCertainLeader ? SquareType::CharaMystery : SquareType::Mystery, noTextYet);
    cutin->updateMysteryUI(effect, square);  // sets the text, which says what the effect is
    applyMysteryEffectBehindCutin(effect);
    cutin->onHide = [this, effect] { onMysteryCutinClosed(effect); };
}

// Called while the cut-in covers the board. Only changes the data: the animations on the board are played when the
// cut-in has closed.
void BoardScene::applyMysteryEffectBehindCutin(const MysterySquareEntity& effect) {
    // A warp only changes the party's stored position here. Later, warpCaravan() shows the party there.
    if (effect.effect_type == Effect::warp) map()->moveCaravanToRandomPos();
    if (effect.effect_type == Effect::stop) map()->clearStepCountLeft();
    if (effect.effect_type == Effect::money) {
        sugoroku()->grantMysteryMoney(effect);
        // The player has seen the money, and must not lose it when the game is killed now. But with steps left, the
        // turn can only be stored at its end.
        const bool hasStepsLeft = map()->getStepCountLeft() > 0;
        if (!hasStepsLeft) game()->storeTurn();
    }
}

// Called when the cut-in with a mystery square's effect has closed. Carries out what applyMysteryEffectBehindCutin()
// has left of the effect, and goes on with the turn.
void BoardScene::onMysteryCutinClosed(const MysterySquareEntity& effect) {
    const bool leavesBoard = effect.effect_type == Effect::otherArea;  // if so, the party loses its remaining steps
    const bool hasStepsToWalk = !leavesBoard && map()->getStepCountLeft() > 0;
    if (hasStepsToWalk)
        doMysteryEffectAndMove(effect);
    else
        doMysteryEffect(effect);
}

// Called when the cut-in has closed, and the party will not walk on: it has no steps left, or loses them by this
// effect. Moves the party if the effect does so. Ends the turn, unless the effect gives the party new steps.
void BoardScene::doMysteryEffect(const MysterySquareEntity& effect) {
    if (effect.effect_type == Effect::walk) return startMoveCaravan(/*steps=*/effect.param_1, Start::AtOnce);
    if (effect.effect_type == Effect::warp) return warpCaravan([this] { endTurn(); });
    if (effect.effect_type == Effect::otherArea) return warpCaravanToAnotherArea();
    endTurn();
}

// Returns one of the directions in which the party can go from its square, chosen at random.
static Indication chooseRandomDirection(const SugorokuMap* map) {
    const auto directions = Road::getIndicationList(map->grid().roadTile(map->getCaravanPos()));
    const Indication* drawn = Random::oneOf(directions);
    return drawn ? *drawn : Indication::None;
}

// Called when the cut-in has closed, and the party has steps left. Carries out the effect, and then lets the party walk
// its remaining steps.
void BoardScene::doMysteryEffectAndMove(const MysterySquareEntity& effect) {
    if (effect.effect_type == Effect::warp) {
        constexpr float secondsToLookAround = 1;
        auto walkOnSoon = [this] {
            scheduleOnce(this, "resumeWalkingDelay", secondsToLookAround, [this] { resumeWalking(); });
        };
        return warpCaravan(walkOnSoon);
    }
    if (effect.effect_type == Effect::chance) return resumeWalking(chooseRandomDirection(map()));
    if (effect.effect_type == Effect::walk) map()->addStepCount(/*steps=*/effect.param_1);  // extra steps
    resumeWalking();
}

// Shows how a whale carries the party to its new stored position, and then calls `then`.
void BoardScene::warpCaravan(std::function<void()> then) {
    auto showNewPosition = [this] {
        map()->initCaravanPos();  // moves the party's figures to the stored position
        _camera->doZoomOutToCenter(/*seconds=*/0);
        updateDistanceToGoal();
    };
    auto* cutin = make<CSCutinBlomp>();
    addChild(cutin, Effects);
    cutin->doChangePosAnimation(showNewPosition, std::move(then));
}

// ---- Towns ----

// Called when the party has stopped in a town. If the town is the destination of the trip, GoalEffect ends the trip. In
// any other town, the player draws a fortune slip.
void BoardScene::startGoalEffect(int destinationId) {
    if (sugoroku()->isGoal(destinationId)) {
        auto* arrival = make<GoalEffect>();
        addChild(arrival, Effects);
        return arrival->startEffect();
    }
    // Tells the screen with the fortune slips (omikuji) which town this is, and to open the board afterwards.
    stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Omikuji, StorySceneOrigin::ParamType::DestinationId,
                                       destinationId, SceneType::Sugoroku);
    leaveBoardFor(SceneType::Omikuji, TransitionPW::Type::Snerk);
}

// ---- Tunnels ----

// Called when the party has walked into a tunnel. A cut-in covers the screen until the party is at the other end, where
// it walks its remaining steps.
void BoardScene::onReachedTunnel() {
    const TunnelInfo* tunnel = map()->grid().tunnelAt(map()->getCaravanPos());
    if (!tunnel) return onFinishMove();  // the map does not say where this tunnel leads
    enterPhase(TurnPhase::Walking);
    const int steps = map()->getStepCountLeft() + 1;  // the step into the tunnel does not count
    auto* cutin = make<CSCutinTandy>();
    addChild(cutin, Effects);
    cutin->doChangeMapAnimation(/*onCovered=*/[this, tunnel = *tunnel] { movePartyThroughTunnel(tunnel); },
                                /*onEnded=*/[this, steps] { startMoveCaravan(steps, Start::AtOnce); });
}

// Shows the board at the other end of the tunnel, and the party on it.
void BoardScene::movePartyThroughTunnel(const TunnelInfo& tunnel) {
    passTunnel(tunnel);
    showMap();
    updateDistanceToGoal();
}

// Stores the party's position at the other end of the tunnel, on the same board. SugorokuScene overrides this, as the
// tunnels of the main boards lead to other boards.
void BoardScene::passTunnel(const TunnelInfo& tunnel) {
    const TunnelInfo* exit = &tunnel;  // if the map lacks the other end, the party comes out where it went in
    for (const TunnelInfo& other : map()->grid().tunnels()) {
        const bool isOtherEnd = other.tunnelId == tunnel.tunnelId && other.at != tunnel.at;
        if (isOtherEnd) exit = &other;
    }
    map()->saveCaravanInfo(exit->at, exit->exitDirection());  // showMap() then shows the party there
}
