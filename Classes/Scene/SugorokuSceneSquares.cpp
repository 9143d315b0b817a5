#include "Csb/SugorokuScene/Goal/GoalEffect.h"
#include "Csb/SugorokuScene/Map/Cutins.h"
#include "Scene/SugorokuScene.h"
#include "Service/SugorokuService.h"
#include "Utils/Draw.h"
#include "engine/base/Frame.h"

using namespace engine;
using SquareType = CSSquareCutin::SquareType;

static GameManager* game() { return GameManager::getInstance(); }
static SugorokuService* rules() { return game()->getSugorokuSvc(); }

CSSquareCutin* SugorokuScene::showCutin(SquareType type) {
    constexpr int aboveTheBoard = 7;
    auto* cutin = make<CSSquareCutin>(type);
    addChild(cutin, aboveTheBoard);
    cutin->show();
    return cutin;
}

void SugorokuScene::startLuckyEffect(const Value& square) {
    bool isDrawn = square["category"].asInt() == 1;
    auto* cutin = showCutin(isDrawn ? SquareType::LuckyDrawn : SquareType::Lucky);
    if (isDrawn)
        cutin->updateLuckyUI();
    else
        cutin->updateLuckyUI(square["earnings"].asInt() * game()->getSugorokuParam().lucky_square_factor);
    cutin->onHide = [this] {
        map()->showGimmickActionAfterEvent();
        onFinishMove();
    };
}

void SugorokuScene::startDiceEffect() {
    auto found = rules()->getDiceRecoveryInfoAtSquare();
    auto* cutin = showCutin(SquareType::Dice);
    cutin->updateDiceUI(found);
    cutin->onHide = [this] { onFinishMove(); };
    rules()->increaseDiceCount(found.recovery_count);
    _hud->updateDiceCount();
}

void SugorokuScene::startGoalEffect(int destinationId) {
    if (!rules()->isGoal(destinationId)) return leaveFor(SceneType::Omikuji, TransitionPW::Type::Snerk);
    auto* effect = make<GoalEffect>();
    addChild(effect, 7);
    effect->startEffect();
}

// ---- Mystery squares: the party may only be passing ----

void SugorokuScene::startMysteryEffect(GimmickGID square, const Value::Map& weights) {
    auto effect = rules()->getMysterySquareInfo(square, map()->isAtJunction(), map()->getStepCountLeft() == 0, weights);
    auto* cutin = showCutin(square == GimmickGID::Mystery ? SquareType::Mystery : SquareType::CharaMystery);
    cutin->updateMysteryUI(effect, square);
    if (effect.effect_type == "W") map()->moveCaravanToRandomPos();
    if (effect.effect_type == "S") map()->clearStepCountLeft();
    cutin->onHide = [this, effect] { doMysteryEffect(effect); };
}

void SugorokuScene::doMysteryEffect(const MysterySquareEntity& effect) {
    const bool isPassing = map()->getStepCountLeft() > 0;
    auto goOn = [this, isPassing] {
        if (isPassing)
            resumeWalking();
        else
            onFinishMove();
    };
    if (effect.effect_type == "A") {
        if (!isPassing) return startMoveCaravan(effect.param_1, true);
        map()->addStepCount(effect.param_1);
    } else if (effect.effect_type == "M") {
        game()->increaseYen(effect.param_1, true);
        dispatchEvent("EVENT_CUSTOM_UPDATE_YEN");
    } else if (effect.effect_type == "D") {
        auto choices = Road::getIndicationList(map()->grid().roadGid(map()->getCaravanPos()));
        if (const Indication* choice = Draw::any(choices); choice && isPassing) return resumeWalking(*choice);
    } else if (effect.effect_type == "W") {
        setAtRest(false);
        return warpCaravan([this, goOn] { scheduleOnce(this, "resumeWalkingDelay", goOn, 1); });
    }
    goOn();
}

void SugorokuScene::warpCaravan(std::function<void()> then) {
    auto* cutin = make<CSCutinBlomp>();
    addChild(cutin, 7);
    cutin->play(
        [this] {
            map()->initCaravanPos();
            _camera->doZoomOutToCenter(0);
            updateDistanceToGoal();
        },
        std::move(then));
}

// ---- Tunnels ----

void SugorokuScene::onReachedTunnel() {
    setAtRest(false);
    auto* cutin = make<CSCutinTandy>();
    addChild(cutin, 7);
    // The way through the tunnel is no step of its own.
    cutin->play([this] { changeMap(); },
                [this, steps = map()->getStepCountLeft() + 1] { startMoveCaravan(steps, true); });
}

void SugorokuScene::changeMap() {
    int left = map()->getAreaId(), entered = map()->getDestAreaIdFromCurrTunnel(), tunnel = map()->getCurrTunnelId();
    initSugorokuMap(entered);
    IntVec2 exit = map()->getTunnelPos(left, tunnel);
    rules()->saveCaravanInfo(entered, exit, map()->getDirectionFromTunnel(exit));
    map()->initCaravanPos();
    _camera->doZoomOutToCenter(0);
    updateDistanceToGoal();
}
