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
    if (map()->isStoppedBySquare() && map()->getStepCountLeft() > 0) return resumeWalking();
    onFinishMove();
}

void BoardScene::startLuckyEffect(const Value& square) {
    using Category = SugorokuService::LuckySquareType;
    auto category = Category(square["category"].asInt());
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
    showCutin(SquareType::Dice, sugoroku()->earnDiceAtSquare())->onHide = [this] { comeToRest(); };
    _hud->updateDiceCount();
}

// ---- Mystery squares: the party may only be passing ----

void BoardScene::startMysteryEffect(GimmickGID square, const Value::Map& weights) {
    auto effect =
        sugoroku()->getMysterySquareInfo(square, map()->isAtJunction(), map()->getStepCountLeft() == 0, weights);
    auto* cutin = showCutin(square == GimmickGID::Mystery ? SquareType::Mystery : SquareType::CharaMystery, {});
    cutin->updateMysteryUI(effect, square);
    if (effect.effect_type == Effect::warp) map()->moveCaravanToRandomPos();
    if (effect.effect_type == Effect::stop) map()->clearStepCountLeft();
    if (effect.effect_type == Effect::money) {
        sugoroku()->earnMysteryMoney(effect);
        if (map()->getStepCountLeft() == 0) game()->storeTurn();  // the player is about to read of it
    }
    cutin->onHide = [this, effect] {
        if (map()->getStepCountLeft() > 0 && effect.effect_type != Effect::otherArea)
            doMysteryEffectAndMove(effect);
        else
            doMysteryEffect(effect);
    };
}

void BoardScene::doMysteryEffect(const MysterySquareEntity& effect) {
    if (effect.effect_type == Effect::walk) return startMoveCaravan(effect.param_1, Start::AtOnce);
    if (effect.effect_type == Effect::warp) return warpCaravan([this] { comeToRest(); });
    if (effect.effect_type == Effect::otherArea) return warpCaravanToAnotherArea();
    comeToRest();
}

void BoardScene::doMysteryEffectAndMove(const MysterySquareEntity& effect) {
    if (effect.effect_type == Effect::walk) {
        map()->addStepCount(effect.param_1);
        return resumeWalking();
    }
    if (effect.effect_type == Effect::warp)
        return warpCaravan([this] { scheduleOnce(this, "resumeWalkingDelay", 1, [this] { map()->continueWalk(); }); });
    auto choices = Road::getIndicationList(map()->grid().roadGid(map()->getCaravanPos()));
    const Indication* choice = effect.effect_type == Effect::chance ? Draw::any(choices) : nullptr;
    map()->continueWalk(choice ? *choice : Indication::None);
}

void BoardScene::warpCaravan(std::function<void()> then) {
    auto* cutin = make<CSCutinBlomp>();
    addChild(cutin, Effects);
    cutin->doChangePosAnimation(
        [this] {
            map()->initCaravanPos();
            _camera->doZoomOutToCenter(0);
            updateDistanceToGoal();
        },
        std::move(then));
}

// ---- Towns ----

void BoardScene::startGoalEffect(int destinationId) {
    if (sugoroku()->isGoal(destinationId)) {
        auto* effect = make<GoalEffect>();
        addChild(effect, Effects);
        return effect->startEffect();
    }
    // In any other town the party draws a fortune slip.
    stories()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Omikuji, StorySceneOrigin::ParamType::DestinationId,
                                       destinationId, SceneType::Sugoroku);
    leaveFor(SceneType::Omikuji, TransitionPW::Type::Snerk);
}

// ---- Tunnels ----

void BoardScene::onReachedTunnel() {
    const TunnelInfo* tunnel = map()->grid().tunnelAt(map()->getCaravanPos());
    if (!tunnel) return onFinishMove();  // a mouth that leads nowhere
    enter(Turn::Walking);
    auto changeMap = [this, tunnel = *tunnel] {
        passTunnel(tunnel);
        showMap();
        updateDistanceToGoal();
    };
    auto* cutin = make<CSCutinTandy>();
    addChild(cutin, Effects);
    // Passing through the tunnel does not cost a step.
    cutin->doChangeMapAnimation(
        changeMap, [this, steps = map()->getStepCountLeft() + 1] { startMoveCaravan(steps, Start::AtOnce); });
}

// On a board without neighbouring areas, moves the party to the tunnel's other end, or back out if it has none.
void BoardScene::passTunnel(const TunnelInfo& tunnel) {
    const TunnelInfo* end = &tunnel;
    for (const TunnelInfo& other : map()->grid().tunnels())
        if (other.tunnelId == tunnel.tunnelId && other.at != tunnel.at) end = &other;
    map()->saveCaravanInfo(end->at, end->wayOut());
}
