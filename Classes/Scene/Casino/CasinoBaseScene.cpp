#include "Scene/Casino/CasinoBaseScene.h"
#include "Csb/Common/Game/CSPopupInterstitialVideoFailedAd.h"
#include "Csb/Common/Game/CSPopupSelect.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Game/AdService.h"
#include "Utils/StringUtil.h"
#include "engine/base/Frame.h"

using namespace engine;
using PWUtils::StringUtil::replaceWord;

static constexpr const char *recoveryPopup = "popupMapMireen", *videoPopup = "popupVideo";
static constexpr int casinoPopupZ = 2;

static std::string withTicketCount(const std::string& text) {
    return replaceWord(text, "{count}", std::to_string(casino()->getCasinoParam().video_reward_ticket));
}

void CasinoBaseScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    listen(GameEvent::onTapBtnTv, [this] { onTapTV(); });
}

void CasinoBaseScene::offerTickets(StageId stage) {
    auto* popup = make<CSPopupMapMireen>(CSPopupMapMireen::Kind::CasinoTicket, stage);
    popup->onFailedVideo = [this] { CSPopupInterstitialVideoFailedAd::open(this); };
    popup->setName(recoveryPopup);
    openPopup(this, popup, casinoPopupZ);
}

// ---- Videos ----

void CasinoBaseScene::onTapTV() {
    auto* popup = make<CSPopupSelect>(withTicketCount(casino()->getCasinoParam().video_start_confirm_text));
    popup->setEnableAutoClose(false);  // the popup stays open: if no video is loaded yet, the player can try again
    popup->onTapYes = [this] { playVideo(); };
    popup->setName(videoPopup);
    openPopup(this, popup, casinoPopupZ);
}

void CasinoBaseScene::playVideo() {
    if (!casino()->canShowVideoInCasino()) return;
    game()->getAdSvc()->playVideoOrInterstialAd(AdService::VideoRewardType::CasinoTicket, _videoTaps, [this] {
        hideVideoConfirmPopup([this] { CSPopupInterstitialVideoFailedAd::open(this); });
    });
}

void CasinoBaseScene::onVideoAdRewarded() {
    if (!game()->getAdSvc()->isRewarded(AdService::VideoRewardType::CasinoTicket)) return;
    if (auto* popup = dynamic_cast<CSPopupMapMireen*>(child(recoveryPopup))) popup->updateCharaRecoverUI();
}

void CasinoBaseScene::onVideoAdFinished() {
    auto closePopup = [this] { hideVideoConfirmPopup([this] { showVideoAdFinishedUI(); }); };
    post(whileAlive(this, closePopup));
}

// This popup has offered the player casino tickets for watching a video.
void CasinoBaseScene::hideVideoConfirmPopup(std::function<void()> hidden) {
    auto* popup = dynamic_cast<BasePopup*>(child(videoPopup));
    const bool isOpen = popup && !popup->isClosing();
    if (isOpen)
        popup->hide(std::move(hidden));
    else
        hidden();
}

// Thanks the player for watching a video, and tells how many casino tickets it has brought. Also called when the player
// has closed the video too early, which brings none.
void CasinoBaseScene::showVideoAdFinishedUI() {
    const bool isRewarded = game()->getAdSvc()->isRewarded(AdService::VideoRewardType::CasinoTicket);
    const bool hasPopupThanked = child(recoveryPopup);  // this popup, for players without tickets, has its own thanks
    if (!isRewarded || hasPopupThanked) return;
    constexpr const char* okButton = "btn_text_ok.png";
    auto* thanks = make<CSPopupSelect>(withTicketCount(casino()->getCasinoParam().video_complete_text),
                                       CSPopupSelect::Type::OneButton);
    thanks->setButtonImage(okButton, okButton);
    openPopup(this, thanks, casinoPopupZ);
}
