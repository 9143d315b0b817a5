#include "Scene/SugorokuScene.h"
#include "Csb/Common/CSPopupReview.h"
#include "DataModel/AreaEntity.h"
#include "DataModel/Rows.h"
#include "SceneManager.h"
#include "Service/CommonService.h"
#include "Service/EventService.h"
#include "Service/SugorokuMapService.h"
#include "Service/SugorokuService.h"
#include "SoundManager.h"

using namespace engine;

static const SceneManager::Builder board(SceneType::Sugoroku, 0,
                                         [](const SceneStackInfo&) { return BoardScene::build<SugorokuScene>(); });

static GameManager* game() { return GameManager::getInstance(); }
static SugorokuService* rules() { return game()->getSugorokuSvc(); }

SugorokuScene::SugorokuScene() {
    game()->getEventSvc()->setIsEventMapMode(false);
    game()->_playerEntity.is_in_event_sugoroku = false;
}

void SugorokuScene::initUI() {
    game()->getSugorokuMapSvc()->initMapList();
    game()->getSugorokuMapSvc()->leaveMissingArea();
    BoardScene::initUI();
}

// ---- The land ----

SugorokuMap* SugorokuScene::makeMap() {
    int area = game()->_playerEntity.area_id;
    return make<SugorokuMap>(area, rules()->getTmxFileName(area));
}

int SugorokuScene::getBgEffectGroup() const {
    return rowById<AreaEntity>(game()->_playerEntity.area_id).value_or(AreaEntity()).bg_effect_group;
}

std::optional<CaravanDirection> SugorokuScene::getWayToGoal() const {
    return game()->getSugorokuMapSvc()->getShortestPathDirection(map()->getAreaId(), map()->getCaravanPos(),
                                                                 map()->getCaravanDir());
}

void SugorokuScene::passTunnel(const TunnelInfo& tunnel) {
    game()->getSugorokuMapSvc()->passTunnel(map()->getAreaId(), tunnel);
}

void SugorokuScene::onEnter() {
    BoardScene::onEnter();
    SoundManager::getInstance()->playBackgroundMusic("ae8b6efd2f2aac7ea838262d0badc065387676be.png");
}

void SugorokuScene::showInformation() {
    showNews([] {});
    if (std::exchange(game()->getCommonSvc()->showsReviewPopup, false))
        showPopup(make<CSPopupReview>(CSPopupReview::Type::Review));
    else
        showPopupInterstitialIfNeed();
}
