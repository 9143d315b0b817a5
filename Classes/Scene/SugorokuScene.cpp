#include "Scene/SugorokuScene.h"
#include "Csb/Common/CSPopupReview.h"
#include "Csb/SugorokuScene/Goal/GoalEffect.h"
#include "Csb/SugorokuScene/Map/Cutins.h"
#include "DataModel/AreaEntity.h"
#include "DataModel/Rows.h"
#include "SceneManager.h"
#include "Service/CommonService.h"
#include "Service/EventService.h"
#include "Service/RoomService.h"
#include "Service/StoryInvokeService.h"
#include "Service/SugorokuMapService.h"
#include "Service/SugorokuService.h"
#include "SoundManager.h"

using namespace engine;

static const SceneManager::Builder board(SceneType::Sugoroku, 0,
                                         [](const SceneStackInfo&) { return make<SugorokuScene>(); });

static GameManager* game() { return GameManager::getInstance(); }
static SugorokuService* rules() { return game()->getSugorokuSvc(); }

SugorokuScene::SugorokuScene() {
    game()->getEventSvc()->setIsEventMapMode(false);
    game()->_playerEntity.is_in_event_sugoroku = false;
}

void SugorokuScene::initUI() {
    game()->getSugorokuMapSvc()->initMapList();
    BoardScene::initUI();
}

// ---- The land ----

SugorokuMap* SugorokuScene::makeMap() {
    int area = game()->_playerEntity.area_id;
    return make<SugorokuMap>(area, rules()->getTmxFileName(area));
}

int SugorokuScene::getBgEffectGroup() const {
    return rowById<AreaEntity>(map()->getAreaId()).value_or(AreaEntity()).bg_effect_group;
}

std::optional<CaravanDirection> SugorokuScene::getWayToGoal() const {
    return game()->getSugorokuMapSvc()->getShortestPathDirection(map()->getAreaId(), map()->getCaravanPos(),
                                                                 map()->getCaravanDir());
}

void SugorokuScene::onEnter() {
    BoardScene::onEnter();
    SoundManager::getInstance()->playBackgroundMusic("ae8b6efd2f2aac7ea838262d0badc065387676be.png");
}

void SugorokuScene::onEnterTransitionDidFinish() {
    BoardScene::onEnterTransitionDidFinish();
    listen("EVENT_CUSTOM_CHANGE_MAP", [this](void*) { onReachedTunnel(); });
    listen("EVENT_CUSTOM_START_GOAL_EFFECT",
           [this](void* square) { startGoalEffect((*static_cast<Value*>(square))["dest_id"].asInt()); });
    listen("EVENT_CUSTOM_MOVE_STORY_SCENE", [this](void*) { leaveFor(SceneType::Story); });
    listen("EVENT_CUSTOM_MOVE_ROULETTE_SCENE", [this](void*) { leaveFor(SceneType::Roulette); });
    listen("EVENT_CUSTOM_CHARA_CAME_TO_ROOM", [this](void*) {
        game()->getRoomSvc()->stopMonitoringVisitChara();
        hud()->playCharaCameToRoom();
    });
    game()->getRoomSvc()->startMonitoringVisitChara();
    // The game was left in a tunnel.
    if (map()->getCurrSquareGID() == GimmickGID::Tunnel)
        onReachedTunnel();
    else
        showInformation();
}

void SugorokuScene::showInformation() {
    showNews([this] {
        if (std::exchange(game()->getCommonSvc()->showsReviewPopup, false))
            showPopup(make<CSPopupReview>(CSPopupReview::Type::Review));
        else
            showPopupInterstitialIfNeed();
    });
}

void SugorokuScene::onExitTransitionDidStart() {
    BoardScene::onExitTransitionDidStart();
    game()->getRoomSvc()->stopMonitoringVisitChara();
}

// ---- Towns ----

void SugorokuScene::startGoalEffect(int destinationId) {
    if (rules()->isGoal(destinationId)) {
        auto* effect = make<GoalEffect>();
        addChild(effect, Effects);
        return effect->startEffect();
    }
    // Elsewhere the party draws a fortune.
    game()->getStoryInvokeSvc()->setStorySceneOriginInfo(StorySceneOrigin::StoryType::Omikuji,
                                                         StorySceneOrigin::ParamType::DestinationId, destinationId,
                                                         SceneType::Sugoroku);
    leaveFor(SceneType::Omikuji, TransitionPW::Type::Snerk);
}

// ---- Tunnels ----

void SugorokuScene::onReachedTunnel() {
    setAtRest(false);
    auto* cutin = make<CSCutinTandy>();
    addChild(cutin, Effects);
    // The way through the tunnel is no step of its own.
    cutin->play([this] { changeMap(); },
                [this, steps = map()->getStepCountLeft() + 1] { startMoveCaravan(steps, Start::AtOnce); });
}

void SugorokuScene::changeMap() {
    int left = map()->getAreaId(), tunnel = map()->getCurrTunnelId();
    game()->_playerEntity.area_id = map()->getDestAreaIdFromCurrTunnel();
    showMap();
    IntVec2 exit = map()->getTunnelPos(left, tunnel);
    map()->saveCaravanInfo(exit, map()->getDirectionFromTunnel(exit));
    map()->initCaravanPos();
    camera()->doZoomOutToCenter(0);
    updateDistanceToGoal();
}
