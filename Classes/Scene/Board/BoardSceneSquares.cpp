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

CSSquareCutin* BoardScene::showCutin(SquareType type, const SquareReport& report, int eventId) {
    auto* cutin = make<CSSquareCutin>(type, eventId);
    cutin->updateUI(report);
    cutin->onHide = [this] { endEventEffect(); };
    return showPopup(cutin, Effects);
}

// The party has stopped on a square. What happens now depends on the square's kind.
void BoardScene::startEffect(GimmickGID gid, const Value& square) {
    using enum GimmickGID;
    switch (gid) {
    case Lucky: return startLuckyEffect(square);
    case Dice: return startDiceEffect();
    case Quize: return leaveBoardFor(SceneType::Quize, TransitionPW::Type::Question);
    case Video: return startVideoEffect(square);
    case Mystery: {
        // All kinds of mystery squares come here, with `gid` as Mystery. square["gid"] tells which kind it is:
        // CharaMystery1, for example, only works if the character 1 leads the party.
        const auto kindOfMystery = GimmickGID(square["gid"].asInt());
        return startMysteryEffect(kindOfMystery, square["probList"].asMap());
    }
    case Goal: return startGoalEffect(square["dest_id"].asInt());
    default: onFinishMove();  // the square does nothing on this type of board
    }
}

// Called when the player has seen what the party's square does.
void BoardScene::endEventEffect() {
    map()->showGimmickActionAfterEvent();  // for example, coins rain on a lucky square
    // Some squares stop a party that still has steps to walk.
    const bool hasStepsLeft = map()->isStoppedBySquare() && map()->getStepCountLeft() > 0;
    if (hasStepsLeft)
        resumeWalking();
    else
        onFinishMove();
}

// The player gets money: as much as the board's map says, or a random amount.
void BoardScene::startLuckyEffect(const Value& square) {
    using Category = SugorokuService::LuckySquareType;
    const Category category = Category(square["category"].asInt());
    if (category == Category::Given) {
        showCutin(SquareType::Lucky, sugoroku()->grantLuckyMoney(square["earnings"].asInt()));
    } else if (category == Category::Drawn) {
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

// A mystery square does something at random: it gives the party money or more steps, for example. A cut-in, which
// covers the board, tells the player what. `ownWeights`: which effects are more or less likely on this square.
void BoardScene::startMysteryEffect(GimmickGID square, const Value::Map& ownWeights) {
    const bool isLastStep = map()->getStepCountLeft() == 0;
    const MysterySquareEntity effect =
        sugoroku()->getMysterySquareInfo(square, map()->isAtJunction(), isLastStep, ownWeights);
    const bool needsCertainLeader = square != GimmickGID::Mystery;  // CharaMystery1 needs character 1, and so on
    const SquareReport noTextYet;
    CSSquareCutin* cutin = showCutin(needsCertainLeader ? SquareType::CharaMystery : SquareType::Mystery, noTextYet);
    cutin->updateMysteryUI(effect, square);  // adds the text
    // Money is given at once. What the player can see on the board, such as a walk, waits until the cut-in has closed.
    applyMysteryEffectBehindCutin(effect);
    cutin->onHide = [this, effect] { onMysteryCutinClosed(effect); };
}

// Called while a cut-in covers the board, and tells the player what the mystery square does. Changes only the data. All
// that the player can see on the board, such as a longer walk, waits for onMysteryCutinClosed().
void BoardScene::applyMysteryEffectBehindCutin(const MysterySquareEntity& effect) {
    if (effect.effect_type == Effect::warp) map()->moveCaravanToRandomPos();
    if (effect.effect_type == Effect::stop) map()->clearStepCountLeft();
    if (effect.effect_type == Effect::money) {
        sugoroku()->grantMysteryMoney(effect);
        // The player already sees the money, and must not lose it if the game is killed now. But while the party has
        // steps left, the turn goes on, and can only be stored at its end.
        const bool hasStepsLeft = map()->getStepCountLeft() > 0;
        if (!hasStepsLeft) game()->storeTurn();
    }
}

// The player has read what the mystery square does. Now it happens on the board.
void BoardScene::onMysteryCutinClosed(const MysterySquareEntity& effect) {
    const bool leavesBoard = effect.effect_type == Effect::otherArea;  // then the party loses its remaining steps
    const bool hasStepsToWalk = !leavesBoard && map()->getStepCountLeft() > 0;
    if (hasStepsToWalk)
        doMysteryEffectAndMove(effect);
    else
        doMysteryEffect(effect);
}

// Called if the party has no steps left, or loses them by this effect.
void BoardScene::doMysteryEffect(const MysterySquareEntity& effect) {
    if (effect.effect_type == Effect::walk) return startMoveCaravan(/*steps=*/effect.param_1, Start::AtOnce);
    if (effect.effect_type == Effect::warp) return warpCaravan([this] { endTurn(); });
    if (effect.effect_type == Effect::otherArea) return warpCaravanToAnotherArea();
    endTurn();
}

static Indication chooseRandomDirection(const SugorokuMap* map) {
    const auto directions = Road::getIndicationList(map->grid().roadTile(map->getCaravanPos()));
    const Indication* drawn = Random::oneOf(directions);
    return drawn ? *drawn : Indication::None;
}

// Called when the player has read what a mystery square does, if the party has steps left. Shows the effect on the
// board, and then lets the party walk on.
void BoardScene::doMysteryEffectAndMove(const MysterySquareEntity& effect) {
    if (effect.effect_type == Effect::warp) {
        constexpr float secondsToLookAround = 1;
        auto walkOnSoon = [this] {
            scheduleOnce(this, "resumeWalkingDelay", secondsToLookAround, [this] { resumeWalking(); });
        };
        return warpCaravan(walkOnSoon);
    }
    if (effect.effect_type == Effect::chance) return resumeWalking(chooseRandomDirection(map()));
    if (effect.effect_type == Effect::walk) map()->addStepCount(/*steps=*/effect.param_1);
    resumeWalking();  // the player has already got what other effects give, such as money
}

// Shows how a whale carries the party to its new square, which moveCaravanToRandomPos() has already saved.
void BoardScene::warpCaravan(std::function<void()> then) {
    auto showNewPosition = [this] {
        map()->initCaravanPos();
        _camera->doZoomOutToCenter(/*seconds=*/0);
        updateDistanceToGoal();
    };
    auto* cutin = make<CSCutinBlomp>();
    addChild(cutin, Effects);
    cutin->doChangePosAnimation(showNewPosition, std::move(then));
}

// ---- Towns ----

// Called when the party stops in a town. The trip ends at its destination. In any other town, the player draws a
// fortune slip ("omikuji") on another screen.
void BoardScene::startGoalEffect(int destinationId) {
    if (sugoroku()->isGoal(destinationId)) {
        auto* arrival = make<GoalEffect>();
        addChild(arrival, Effects);
        return arrival->startEffect();
    }
    // Tells the next screen in which town the party is.
    stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Omikuji, StorySceneOrigin::ParamType::DestinationId,
                                       destinationId, SceneType::Sugoroku);
    leaveBoardFor(SceneType::Omikuji, TransitionPW::Type::Snerk);
}

// ---- Tunnels ----

// While a picture covers the screen, the party passes the tunnel. Then it walks its remaining steps.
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

void BoardScene::movePartyThroughTunnel(const TunnelInfo& tunnel) {
    passTunnel(tunnel);
    showMap();
    updateDistanceToGoal();
}

// The party comes out at the other end of the tunnel, on the same board. SugorokuScene overrides this, as the tunnels
// of the main boards lead to other boards.
void BoardScene::passTunnel(const TunnelInfo& tunnel) {
    const TunnelInfo* exit = &tunnel;  // if the map lacks the other end, the party comes out where it went in
    for (const TunnelInfo& other : map()->grid().tunnels()) {
        const bool isOtherEnd = other.tunnelId == tunnel.tunnelId && other.at != tunnel.at;
        if (isOtherEnd) exit = &other;
    }
    map()->saveCaravanInfo(exit->at, exit->exitDirection());
}
