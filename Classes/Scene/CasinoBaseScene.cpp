#include "Scene/CasinoBaseScene.h"
#include "Csb/Common/CSPopupInterstitialVideoFailedAd.h"
#include "Csb/Common/CSPopupSelect.h"
#include "GameManager.h"
#include "Service/AdService.h"
#include "Service/CasinoService.h"
#include "Service/SugorokuService.h"
#include "Utils/StringUtil.h"
#include "engine/base/Frame.h"

using namespace engine;
using PWUtils::StringUtil::replaceWord;

static constexpr const char *recovery = "popupMapMireen", *question = "popupVideo";
static GameManager* game() { return GameManager::getInstance(); }
static std::string withCount(const std::string& text) {
    return replaceWord(text, "{count}", std::to_string(game()->getCasinoSvc()->getCasinoParam().video_reward_ticket));
}

void CasinoBaseScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    listen("EVENT_CUSTOM_UPDATE_DICE_RECOVERY_UI", [this](void*) { updateCurrTicketCount(); });
    listen("EVENT_CUSTOM_ON_TAP_BTN_TV", [this](void*) { onTapTV(); });
}

void CasinoBaseScene::showPopupRecoverTickets(ServerService::StageId stage) {
    if (child(recovery)) return;
    auto* popup = make<CSPopupMapMireen>(CSPopupMapMireen::Kind::CasinoTicket, stage);
    popup->onFailedVideo = [this] {
        auto* ad = make<CSPopupInterstitialVideoFailedAd>();
        ad->onHidden = [this] { earnTickets(); };
        addChild(ad, topmost);
        ad->show();
    };
    addChild(popup, 2, recovery);
    popup->show();
}

// ---- Videos ----

void CasinoBaseScene::onTapTV() {
    if (child(question)) return;
    auto* popup = make<CSPopupSelect>(withCount(game()->getCasinoSvc()->getCasinoParam().video_start_confirm_text));
    popup->onTapYes = [this] {
        game()->getAdSvc()->playVideoOrInterstialAd(AdService::VideoRewardType::CasinoTicket, _videoTries, [this] {
            auto* ad = make<CSPopupInterstitialVideoFailedAd>();
            ad->onHidden = [this] {
                earnTickets();
                showRewardCompletePopup();
            };
            addChild(ad, topmost);
            ad->show();
        });
    };
    addChild(popup, 2, question);
    popup->show();
}

void CasinoBaseScene::onVideoAdRewarded() {
    auto* ads = game()->getAdSvc();
    if (ads->getVideoRewardType() != AdService::VideoRewardType::CasinoTicket) return SceneWick::onVideoAdRewarded();
    if (ads->getIsReceivedVideoReward()) return;
    ads->setIsReceivedVideoReward(true);
    post(whileAlive(this, [this] { earnTickets(); }));
}

void CasinoBaseScene::onVideoAdFinished() {
    SceneWick::onVideoAdFinished();
    // Who closes a video too early gets nothing.
    post(whileAlive(this, [this] {
        if (game()->getAdSvc()->isRewarded(AdService::VideoRewardType::CasinoTicket) && !child(recovery))
            showRewardCompletePopup();
    }));
}

void CasinoBaseScene::earnTickets() {
    game()->getSugorokuSvc()->increaseTicket(game()->getCasinoSvc()->getCasinoParam().video_reward_ticket);
    game()->getCasinoSvc()->updateTimeLeftToShowVideo();
    game()->savePlayerData();
    updateCurrTicketCount();
    if (auto* popup = dynamic_cast<CSPopupMapMireen*>(child(recovery))) popup->updateCharaRecoverUI();
}

void CasinoBaseScene::showRewardCompletePopup() {
    setAlertVisible(CSPopupAlert::BtnType::Ok, withCount(game()->getCasinoSvc()->getCasinoParam().video_complete_text));
}
