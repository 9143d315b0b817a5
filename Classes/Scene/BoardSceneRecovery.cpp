// When the dice have run out, the leader offers help: videos, and gold and silver dice.
#include "Csb/Common/CSPopupInterstitialVideoFailedAd.h"
#include "Csb/SugorokuScene/Recovery/CSPopupMapMireen.h"
#include "Scene/BoardScene.h"
#include "Service/SugorokuService.h"
#include "engine/base/Frame.h"

using namespace engine;

static constexpr const char* popupName = "popupMapMireen";

static GameManager* game() { return GameManager::getInstance(); }

void BoardScene::showPopupRecoverDiceCount() {
    if (child(popupName)) return;
    auto* popup = make<CSPopupMapMireen>(CSPopupMapMireen::Kind::DiceRecovery, ServerService::StageId::DiceRecovery);
    popup->setName(popupName);
    popup->onFailedVideo = [this] {
        auto* ad = make<CSPopupInterstitialVideoFailedAd>();
        ad->onHidden = [this] { recoverDiceCount(); };
        showPopup(ad, Ads);
    };
    showPopup(popup);
}

void BoardScene::onVideoAdRewarded() {
    auto* ads = game()->getAdSvc();
    if (ads->getIsReceivedVideoReward()) return;
    ads->setIsReceivedVideoReward(true);
    if (ads->getVideoRewardType() == AdService::VideoRewardType::DiceRecovery)
        post(whileAlive(this, [this] { recoverDiceCount(); }));
}

// For a video that was watched, or what took its place.
void BoardScene::recoverDiceCount() {
    int& videosLeft = game()->_playerEntity.available_video_count;
    videosLeft = std::max(videosLeft - 1, 0);
    game()->getSugorokuSvc()->recoverDiceCount(game()->getCommonParam().recover_video_count);
    game()->savePlayerData();
    if (auto* popup = dynamic_cast<CSPopupMapMireen*>(child(popupName))) popup->updateCharaRecoverUI();
}
