// What squares bring on every board.
#include "Csb/SugorokuScene/Map/Cutins.h"
#include "Scene/BoardScene.h"
#include "Service/SugorokuService.h"
#include "Utils/Draw.h"
#include "engine/base/Frame.h"

using namespace engine;
using SquareType = CSSquareCutin::SquareType;

static GameManager* game() { return GameManager::getInstance(); }
static SugorokuService* rules() { return game()->getSugorokuSvc(); }

CSSquareCutin* BoardScene::showCutin(SquareType type, int eventId) {
    auto* cutin = make<CSSquareCutin>(type, eventId);
    cutin->onHide = [this] { endEventEffect(); };
    return showPopup(cutin, Effects);
}

void BoardScene::endEventEffect() {
    map()->showGimmickActionAfterEvent();
    onFinishMove();
}

void BoardScene::startLuckyEffect(const Value& square) {
    bool isDrawn = square["category"].asInt() == 1;
    auto* cutin = showCutin(isDrawn ? SquareType::LuckyDrawn : SquareType::Lucky);
    if (isDrawn)
        cutin->updateLuckyUI();
    else
        cutin->updateLuckyUI(square["earnings"].asInt() * game()->getSugorokuParam().lucky_square_factor);
}

void BoardScene::startDiceEffect() {
    auto found = rules()->getDiceRecoveryInfoAtSquare();
    showCutin(SquareType::Dice)->updateDiceUI(found);
    rules()->increaseDiceCount(found.recovery_count);
    _hud->updateDiceCount();
}

// ---- Mystery squares: the party may only be passing ----

void BoardScene::startMysteryEffect(GimmickGID square, const Value::Map& weights) {
    auto effect = rules()->getMysterySquareInfo(square, map()->isAtJunction(), map()->getStepCountLeft() == 0, weights);
    auto* cutin = showCutin(square == GimmickGID::Mystery ? SquareType::Mystery : SquareType::CharaMystery);
    cutin->updateMysteryUI(effect, square);
    if (effect.effect_type == "W") map()->moveCaravanToRandomPos();
    if (effect.effect_type == "S") map()->clearStepCountLeft();
    cutin->onHide = [this, effect] { doMysteryEffect(effect); };
}

void BoardScene::doMysteryEffect(const MysterySquareEntity& effect) {
    const bool isPassing = map()->getStepCountLeft() > 0;
    auto goOn = [this, isPassing] {
        if (isPassing)
            resumeWalking();
        else
            onFinishMove();
    };
    if (effect.effect_type == "A") {
        if (!isPassing) return startMoveCaravan(effect.param_1, Start::AtOnce);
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
    } else if (effect.effect_type == "WA") {
        return warpCaravanToAnotherArea();
    }
    goOn();
}

void BoardScene::warpCaravan(std::function<void()> then) {
    auto* cutin = make<CSCutinBlomp>();
    addChild(cutin, Effects);
    cutin->play(
        [this] {
            map()->initCaravanPos();
            _camera->doZoomOutToCenter(0);
            updateDistanceToGoal();
        },
        std::move(then));
}
