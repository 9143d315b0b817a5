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

static constexpr const char *recovery = "popupMapMireen", *question = "popupVideo";
static constexpr int popups = 2;
static std::string withCount(const std::string& text) {
    return replaceWord(text, "{count}", std::to_string(casino()->getCasinoParam().video_reward_ticket));
}

void CasinoBaseScene::onEnterTransitionDidFinish() {
    SceneWick::onEnterTransitionDidFinish();
    listen(GameEvent::onTapBtnTv, [this] { onTapTV(); });
}

void CasinoBaseScene::showPopupRecoverTickets(StageId stage) {
    auto* popup = make<CSPopupMapMireen>(CSPopupMapMireen::Kind::CasinoTicket, stage);
    popup->onFailedVideo = [this] { CSPopupInterstitialVideoFailedAd::open(this); };
    popup->setName(recovery);
    openPopup(this, popup, popups);
}

// ---- Videos ----

// The popup stays open until a video has been seen, so that the player can try again while none is loaded.
void CasinoBaseScene::onTapTV() {
    auto* popup = make<CSPopupSelect>(withCount(casino()->getCasinoParam().video_start_confirm_text));
    popup->setEnableAutoClose(false);
    popup->onTapYes = [this] { playVideo(); };
    popup->setName(question);
    openPopup(this, popup, popups);
}

void CasinoBaseScene::playVideo() {
    if (!casino()->canShowVideoInCasino()) return;
    game()->getAdSvc()->playVideoOrInterstialAd(AdService::VideoRewardType::CasinoTicket, _videoTries, [this] {
        hideVideoConfirmPopup([this] { CSPopupInterstitialVideoFailedAd::open(this); });
    });
}

void CasinoBaseScene::onVideoAdRewarded() {
    if (!game()->getAdSvc()->isRewarded(AdService::VideoRewardType::CasinoTicket)) return;
    if (auto* popup = dynamic_cast<CSPopupMapMireen*>(child(recovery))) popup->updateCharaRecoverUI();
}

void CasinoBaseScene::onVideoAdFinished() {
    post(whileAlive(this, [this] {
        hideVideoConfirmPopup([this] {
            // A video that was closed early earns nothing.
            if (game()->getAdSvc()->isRewarded(AdService::VideoRewardType::CasinoTicket)) showVideoAdFinishedUI();
        });
    }));
}

void CasinoBaseScene::hideVideoConfirmPopup(std::function<void()> hidden) {
    if (auto* popup = dynamic_cast<BasePopup*>(child(question)); popup && !popup->isIgnoringTouches())
        popup->hide(std::move(hidden));
    else
        hidden();
}

void CasinoBaseScene::showVideoAdFinishedUI() {
    if (child(recovery)) return;  // the recovery popup shows its own thanks
    auto* thanks =
        make<CSPopupSelect>(withCount(casino()->getCasinoParam().video_complete_text), CSPopupSelect::Type::OneButton);
    thanks->setButtonImage("btn_text_ok.png", "btn_text_ok.png");
    openPopup(this, thanks, popups);
}
