// BoardScene: the effects of the squares that every board has.
#include "Csb/SugorokuScene/Goal/GoalEffect.h"
#include "Csb/SugorokuScene/Map/CSCutinBlomp.h"
#include "Csb/SugorokuScene/Map/CSCutinTandy.h"
#include "GameEvents.h"
#include "Scene/Board/BoardScene.h"
#include "Service/Board/Squares.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Story/StoryInvokeService.h"
#include "Utils/Draw.h"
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

// Called when the party has stopped on a square of the kind `gid`. `square` holds the properties of that one square.
void BoardScene::startEffect(GimmickGID gid, const Value& square) {
    using enum GimmickGID;
    switch (gid) {
    case Lucky: return startLuckyEffect(square);
    case Dice: return startDiceEffect();
    case Quize: return leaveBoardFor(SceneType::Quize, TransitionPW::Type::Question);
    case Video: return startVideoEffect(square);
    case Mystery: return startMysteryEffect(GimmickGID(square["gid"].asInt()), square["probList"].asMap());
    case Goal: return startGoalEffect(square["dest_id"].asInt());
    default: onFinishMove();  // a square that only has an effect on other boards
    }
}

// Called when the player has seen what the square has done. A square may have stopped the party before its last step.
void BoardScene::endEventEffect() {
    map()->showGimmickActionAfterEvent();
    const bool hasStepsLeft = map()->isStoppedBySquare() && map()->getStepCountLeft() > 0;
    if (hasStepsLeft)
        resumeWalking();
    else
        onFinishMove();
}

// A lucky square gives money: an amount that the board's map sets, or something that is drawn.
void BoardScene::startLuckyEffect(const Value& square) {
    using Category = SugorokuService::LuckySquareType;
    const Category category = Category(square["category"].asInt());
    if (category == Category::Given) {
        showCutin(SquareType::Lucky, sugoroku()->earnLuckyMoney(square["earnings"].asInt()));
    } else if (category == Category::Drawn) {
        showCutin(SquareType::LuckyDrawn, sugoroku()->earnLuckyFind());
    } else {
        logError("A lucky square has the unknown category %d", static_cast<int>(category));
        onFinishMove();
    }
}

void BoardScene::startDiceEffect() {
    showCutin(SquareType::Dice, sugoroku()->earnDiceAtSquare())->onHide = [this] { endTurn(); };
    _hud->updateDiceCount();
}

// ---- Mystery squares: some of them also work when the party only passes, with steps left ----

// Chance decides on one of the square's effects, such as more steps or money. A cut-in tells the player. The effect
// takes place in two parts: the first while the cut-in covers the board, the second when the player has closed the
// cut-in.
void BoardScene::startMysteryEffect(GimmickGID square, const Value::Map& ownWeights) {
    const bool isLastStep = map()->getStepCountLeft() == 0;
    const MysterySquareEntity effect =
        sugoroku()->getMysterySquareInfo(square, map()->isAtJunction(), isLastStep, ownWeights);
    const bool isForAnyLeader = square == GimmickGID::Mystery;
    CSSquareCutin* cutin = showCutin(isForAnyLeader ? SquareType::Mystery : SquareType::CharaMystery, {});
    cutin->updateMysteryUI(effect, square);
    applyMysteryEffectWhileCovered(effect);
    cutin->onHide = [this, effect] {
        const bool staysOnBoard = effect.effect_type != Effect::otherArea;
        const bool walksOn = staysOnBoard && map()->getStepCountLeft() > 0;
        if (walksOn)
            doMysteryEffectAndMove(effect);
        else
            doMysteryEffect(effect);
    };
}

// The first part of a mystery square's effect. What the player has to see follows when they have closed the cut-in.
void BoardScene::applyMysteryEffectWhileCovered(const MysterySquareEntity& effect) {
    if (effect.effect_type == Effect::warp) map()->moveCaravanToRandomPos();
    if (effect.effect_type == Effect::stop) map()->clearStepCountLeft();
    if (effect.effect_type == Effect::money) {
        sugoroku()->earnMysteryMoney(effect);
        const bool isTurnOver = map()->getStepCountLeft() == 0;
        if (isTurnOver)
            game()->storeTurn();  // else a game that is killed now would lose money that the player has seen
    }
}

// Ends a mystery square's effect on the party's last step.
void BoardScene::doMysteryEffect(const MysterySquareEntity& effect) {
    if (effect.effect_type == Effect::walk) return startMoveCaravan(effect.param_1, Start::AtOnce);
    if (effect.effect_type == Effect::warp) return warpCaravan([this] { endTurn(); });
    if (effect.effect_type == Effect::otherArea) return warpCaravanToAnotherArea();
    endTurn();
}

// Draws one of the directions in which the party can go from its square.
static Indication drawDirection(const SugorokuMap* map) {
    const auto directions = Road::getIndicationList(map->grid().roadTile(map->getCaravanPos()));
    const Indication* drawn = Draw::any(directions);
    return drawn ? *drawn : Indication::None;
}

// Ends a mystery square's effect while the party has steps left, which it then walks.
void BoardScene::doMysteryEffectAndMove(const MysterySquareEntity& effect) {
    if (effect.effect_type == Effect::walk) {
        map()->addStepCount(effect.param_1);
        resumeWalking();
    } else if (effect.effect_type == Effect::warp) {
        constexpr float secondsToLookAround = 1;
        auto walkOn = [this] { map()->continueWalk(); };
        auto waitAndWalkOn = [this, walkOn] { scheduleOnce(this, "resumeWalkingDelay", secondsToLookAround, walkOn); };
        warpCaravan(waitAndWalkOn);
    } else if (effect.effect_type == Effect::chance) {
        map()->continueWalk(drawDirection(map()));
    } else {
        map()->continueWalk();
    }
}

// Shows the party at its new position, to which the square has taken it. A cut-in covers the change.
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

// Called when the party has stopped in a town. If the town is its destination, the trip ends; if not, the player draws
// a fortune slip.
void BoardScene::startGoalEffect(int destinationId) {
    if (sugoroku()->isGoal(destinationId)) {
        auto* arrival = make<GoalEffect>();
        addChild(arrival, Effects);
        return arrival->startEffect();
    }
    stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Omikuji, StorySceneOrigin::ParamType::DestinationId,
                                       destinationId, SceneType::Sugoroku);
    leaveBoardFor(SceneType::Omikuji, TransitionPW::Type::Snerk);
}

// ---- Tunnels ----

// Called when the party walks into a tunnel. While a cut-in covers the screen, the board at the tunnel's other end
// takes the place of this one.
void BoardScene::onReachedTunnel() {
    const TunnelInfo* tunnel = map()->grid().tunnelAt(map()->getCaravanPos());
    if (!tunnel) return onFinishMove();  // the map does not say where this tunnel leads
    enterPhase(TurnPhase::Walking);
    auto changeMap = [this, tunnel = *tunnel] {
        passTunnel(tunnel);
        showMap();
        updateDistanceToGoal();
    };
    const int steps = map()->getStepCountLeft() + 1;  // gives back the step into the tunnel, which is free
    auto walkOut = [this, steps] { startMoveCaravan(steps, Start::AtOnce); };
    auto* cutin = make<CSCutinTandy>();
    addChild(cutin, Effects);
    cutin->doChangeMapAnimation(changeMap, walkOut);
}

// On the boards of events, both ends of a tunnel are on the same board. If the map has no other end, the party comes
// out where it went in.
void BoardScene::passTunnel(const TunnelInfo& tunnel) {
    const TunnelInfo* exit = &tunnel;
    for (const TunnelInfo& other : map()->grid().tunnels()) {
        const bool isOtherEnd = other.tunnelId == tunnel.tunnelId && other.at != tunnel.at;
        if (isOtherEnd) exit = &other;
    }
    map()->saveCaravanInfo(exit->at, exit->exitDirection());
}
