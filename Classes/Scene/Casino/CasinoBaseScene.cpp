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

void CasinoBaseScene::showPopupRecoverTickets(StageId stage) {
    auto* popup = make<CSPopupMapMireen>(CSPopupMapMireen::Kind::CasinoTicket, stage);
    popup->onFailedVideo = [this] { CSPopupInterstitialVideoFailedAd::open(this); };
    popup->setName(recoveryPopup);
    openPopup(this, popup, casinoPopupZ);
}

// ---- Videos ----

void CasinoBaseScene::onTapTV() {
    auto* popup = make<CSPopupSelect>(withTicketCount(casino()->getCasinoParam().video_start_confirm_text));
    popup->setEnableAutoClose(false);  // while no video is loaded, the player can try again
    popup->onTapYes = [this] { playVideo(); };
    popup->setName(videoPopup);
    openPopup(this, popup, casinoPopupZ);
}

void CasinoBaseScene::playVideo() {
    if (!casino()->canShowVideoInCasino()) return;
    game()->getAdSvc()->playVideoOrInterstialAd(AdService::VideoRewardType::CasinoTicket, _videoTries, [this] {
        hideVideoConfirmPopup([this] { CSPopupInterstitialVideoFailedAd::open(this); });
    });
}

void CasinoBaseScene::onVideoAdRewarded() {
    if (!game()->getAdSvc()->isRewarded(AdService::VideoRewardType::CasinoTicket)) return;
    if (auto* popup = dynamic_cast<CSPopupMapMireen*>(child(recoveryPopup))) popup->updateCharaRecoverUI();
}

// Called when the video for casino tickets has closed. Closes the popup that has offered the video, and then thanks the
// player if they have got tickets.
void CasinoBaseScene::onVideoAdFinished() {
    auto thankIfRewarded = [this] {
        // A player who has closed the video too early gets no tickets.
        const bool isRewarded = game()->getAdSvc()->isRewarded(AdService::VideoRewardType::CasinoTicket);
        if (isRewarded) showVideoAdFinishedUI();
    };
    post(whileAlive(this, [this, thankIfRewarded] { hideVideoConfirmPopup(thankIfRewarded); }));
}

// Closes the popup that has offered a video, and then calls `hidden`. If that popup is not open, calls `hidden` at
// once.
void CasinoBaseScene::hideVideoConfirmPopup(std::function<void()> hidden) {
    auto* popup = dynamic_cast<BasePopup*>(child(videoPopup));
    const bool isOpen = popup && !popup->isIgnoringTouches();  // a popup that is closing ignores touches
    if (isOpen)
        popup->hide(std::move(hidden));
    else
        hidden();
}

// Thanks the player for watching a video, and tells how many casino tickets they have got.
void CasinoBaseScene::showVideoAdFinishedUI() {
    const bool hasPopupThanked = child(recoveryPopup);  // the popup for players without tickets has its own thanks
    if (hasPopupThanked) return;
    constexpr const char* okButton = "btn_text_ok.png";
    auto* thanks = make<CSPopupSelect>(withTicketCount(casino()->getCasinoParam().video_complete_text),
                                       CSPopupSelect::Type::OneButton);
    thanks->setButtonImage(okButton, okButton);
    openPopup(this, thanks, casinoPopupZ);
}
