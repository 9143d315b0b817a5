#include "Scene/Board/SugorokuScene.h"
#include "Csb/Common/Game/CSPopupReview.h"
#include "DataModel/Game/PlayerEntity.h"
#include "SceneManager.h"
#include "Service/Board/SugorokuMapService.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Event/EventService.h"
#include "Service/Game/CommonService.h"

using namespace engine;

static Scene* build(const SceneStackInfo&) {
    constexpr int noEvent = 0;
    sugoroku()->enterBoard(noEvent);
    return BoardScene::build<SugorokuScene>();
}

static const SceneManager::Builder board(SceneType::Sugoroku, {.isHome = true, .mayWait = true, .isLarge = true},
                                         build);

// ---- The main board of an area ----

SugorokuMap* SugorokuScene::makeMap() {
    int area = player().area_id;
    return make<SugorokuMap>(area, sugoroku()->getTmxFileName(area));
}

int SugorokuScene::getBgEffectGroup() const { return sugoroku()->getAreaInfo(player().area_id).bg_effect_group; }

std::optional<CaravanDirection> SugorokuScene::getDirectionToGoal() const {
    return game()->getSugorokuMapSvc()->getShortestPathDirection(map()->getAreaId(), map()->getCaravanPos(),
                                                                 map()->getCaravanDir());
}

void SugorokuScene::passTunnel(const TunnelInfo& tunnel) {
    game()->getSugorokuMapSvc()->passTunnel(map()->getAreaId(), tunnel);
}

// Called when the board has appeared. The player sees the news, and sometimes an ad. After each arrival, a player who
// has not reviewed the game yet is asked for a review instead of the ad.
void SugorokuScene::showInformation() {
    showNews(/*done=*/[] {});                               // the popups below do not wait for the end of the news
    const bool asksForReview = common()->showsReviewPopup;  // decided at the party's last arrival
    common()->showsReviewPopup = false;
    if (asksForReview)
        showPopup(make<CSPopupReview>(CSPopupReview::Type::Review));
    else
        showPopupInterstitialIfNeed();
}
