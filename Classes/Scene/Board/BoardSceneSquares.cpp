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

CSSquareCutin* BoardScene::showCutin(SquareType type, const SquareReport& report, int eventId) {
    auto* cutin = make<CSSquareCutin>(type, eventId);
    cutin->updateUI(report);
    cutin->onHide = [this] { endEventEffect(); };
    return showPopup(cutin, Effects);
}

void BoardScene::startEffect(GimmickGID gid, const Value& square) {
    using enum GimmickGID;
    switch (gid) {
    case Lucky: return startLuckyEffect(square);
    case Dice: return startDiceEffect();
    case Quize: return leaveFor(SceneType::Quize, TransitionPW::Type::Question);
    case Video: return startVideoEffect(square);
    case Mystery: return startMysteryEffect(GimmickGID(square["gid"].asInt()), square["probList"].asMap());
    case Goal: return startGoalEffect(square["dest_id"].asInt());
    default: onFinishMove();  // another board's square
    }
}

void BoardScene::endEventEffect() {
    map()->showGimmickActionAfterEvent();
    const bool wasHaltedOnTheWay = map()->isStoppedBySquare() && map()->getStepCountLeft() > 0;
    if (wasHaltedOnTheWay)
        resumeWalking();
    else
        onFinishMove();
}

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

// ---- Mystery squares: they also work when the party only passes them, with steps left ----

void BoardScene::startMysteryEffect(GimmickGID square, const Value::Map& ownWeights) {
    const bool isLastStep = map()->getStepCountLeft() == 0;
    const MysterySquareEntity effect =
        sugoroku()->getMysterySquareInfo(square, map()->isAtJunction(), isLastStep, ownWeights);
    auto* cutin = showCutin(square == GimmickGID::Mystery ? SquareType::Mystery : SquareType::CharaMystery, {});
    cutin->updateMysteryUI(effect, square);
    applyMysteryEffect(effect);
    cutin->onHide = [this, effect] {
        const bool walksOn = map()->getStepCountLeft() > 0 && effect.effect_type != Effect::otherArea;
        walksOn ? doMysteryEffectAndMove(effect) : doMysteryEffect(effect);
    };
}

// What happens while the cut-in covers the board. The rest follows when it has closed.
void BoardScene::applyMysteryEffect(const MysterySquareEntity& effect) {
    if (effect.effect_type == Effect::warp) map()->moveCaravanToRandomPos();
    if (effect.effect_type == Effect::stop) map()->clearStepCountLeft();
    if (effect.effect_type == Effect::money) {
        sugoroku()->earnMysteryMoney(effect);
        const bool isLastStep = map()->getStepCountLeft() == 0;
        if (isLastStep) game()->storeTurn();  // before the player reads of the money
    }
}

void BoardScene::doMysteryEffect(const MysterySquareEntity& effect) {
    if (effect.effect_type == Effect::walk) return startMoveCaravan(effect.param_1, Start::AtOnce);
    if (effect.effect_type == Effect::warp) return warpCaravan([this] { endTurn(); });
    if (effect.effect_type == Effect::otherArea) return warpCaravanToAnotherArea();
    endTurn();
}

void BoardScene::doMysteryEffectAndMove(const MysterySquareEntity& effect) {
    if (effect.effect_type == Effect::walk) {
        map()->addStepCount(effect.param_1);
        return resumeWalking();
    }
    if (effect.effect_type == Effect::warp) {
        constexpr float pause = 1;  // to look at the new place
        return warpCaravan(
            [this] { scheduleOnce(this, "resumeWalkingDelay", pause, [this] { map()->continueWalk(); }); });
    }
    Indication direction = Indication::None;
    if (effect.effect_type == Effect::chance) {
        const auto directions = Road::getIndicationList(map()->grid().roadTile(map()->getCaravanPos()));
        if (const Indication* drawn = Draw::any(directions)) direction = *drawn;
    }
    map()->continueWalk(direction);
}

void BoardScene::warpCaravan(std::function<void()> then) {
    auto showNewPosition = [this] {
        map()->initCaravanPos();
        _camera->doZoomOutToCenter(0);
        updateDistanceToGoal();
    };
    auto* cutin = make<CSCutinBlomp>();
    addChild(cutin, Effects);
    cutin->doChangePosAnimation(showNewPosition, std::move(then));
}

// ---- Towns ----

// At its destination the party arrives; in any other town it draws a fortune slip.
void BoardScene::startGoalEffect(int destinationId) {
    if (sugoroku()->isGoal(destinationId)) {
        auto* arrival = make<GoalEffect>();
        addChild(arrival, Effects);
        return arrival->startEffect();
    }
    stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Omikuji, StorySceneOrigin::ParamType::DestinationId,
                                       destinationId, SceneType::Sugoroku);
    leaveFor(SceneType::Omikuji, TransitionPW::Type::Snerk);
}

// ---- Tunnels ----

void BoardScene::onReachedTunnel() {
    const TunnelInfo* tunnel = map()->grid().tunnelAt(map()->getCaravanPos());
    if (!tunnel) return onFinishMove();  // it leads nowhere
    enterPhase(TurnPhase::Walking);
    auto changeMap = [this, tunnel = *tunnel] {
        passTunnel(tunnel);
        showMap();
        updateDistanceToGoal();
    };
    const int steps = map()->getStepCountLeft() + 1;  // passing a tunnel costs no step
    auto walkOut = [this, steps] { startMoveCaravan(steps, Start::AtOnce); };
    auto* cutin = make<CSCutinTandy>();
    addChild(cutin, Effects);
    cutin->doChangeMapAnimation(changeMap, walkOut);
}

// Here both ends are on the same board. Without another end, the party comes out where it went in.
void BoardScene::passTunnel(const TunnelInfo& tunnel) {
    const TunnelInfo* exit = &tunnel;
    for (const TunnelInfo& other : map()->grid().tunnels()) {
        const bool isOtherEnd = other.tunnelId == tunnel.tunnelId && other.at != tunnel.at;
        if (isOtherEnd) exit = &other;
    }
    map()->saveCaravanInfo(exit->at, exit->exitDirection());
}
