#include "Service/Game/AdService.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Native/AdNativeBridge.h"
#include "Native/CommonNativeBridge.h"
#include "Service/Game/CommonService.h"
#include "Settings.h"
#include "SoundManager.h"
#include "Utils/MathUtil.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/draw/View.h"

namespace ads = NativeExt::AdNativeBridge;

static const CommonParamEntity& limits() { return game()->getCommonParam(); }

bool AdService::canShowInterstitial() {
    if (!common()->isMainTutorialFinished()) return false;
    auto now = PWUtils::TimeUtil::getNow();
    if (player().last_interstitial_ad_displayed_at + limits().ad_interstitial_show_interval >= now) return false;
    if (PWUtils::MathUtil::getRandom_0_1() * 100 > limits().ad_interstitial_show_percent) return false;
    player().last_interstitial_ad_displayed_at = now;
    return true;
}

bool AdService::canShowInterstitialDiceCount() {
    if (_throwsLeft-- > 0) return false;
    _throwsLeft = limits().ad_interstitial_show_diceroll_count;
    return true;
}

bool AdService::canRecoverByVideo() const { return player().available_video_count > 0; }

std::vector<CharaAnimEntity> AdService::getOfferLines(VideoRewardType type) {
    return rowsWhere<CharaAnimEntity>([type](auto& row) { return row.video_reward_type == static_cast<int>(type); });
}

bool AdService::shouldPlayAdMobRewardedVideo() const {
    return player().failed_adstir_video_count >= limits().failed_adstir_video_max_count_android &&
           limits().is_admob_available_android;
}

void AdService::playVideoAd(VideoRewardType type) {
    _isRewarded = false;
    _type = type;
    if (shouldPlayAdMobRewardedVideo())
        playAdMobVideo();
    else
        playAdstirVideo();
    reportFirstVideo();
}

void AdService::playAdMobVideo() {
    CommonService::VideoState& video = CommonService::video(CommonService::Video::AdMob);
    if (!video.hasFailed) {
        ads::showAdMobVideo();
        sounds()->pauseBackGroundMusic();
    } else if (std::exchange(video.isInitialized, false)) {
        ads::initAdMobVideo();
    }
}

void AdService::countVideoFailure() { ++player().failed_adstir_video_count; }
void AdService::forgetVideoFailures() { player().failed_adstir_video_count = 0; }

void AdService::playAdstirVideo() {
    constexpr struct {
        void (*load)(), (*show)();
    } videos[] = {{ads::loadAdstirVideoDice, ads::showAdstirVideoDice},
                  {ads::loadAdstirVideoSquare, ads::showAdstirVideoSquare},
                  {ads::loadAdstirVideoCasino, ads::showAdstirVideoCasino}};
    auto video = videos[static_cast<int>(_type)];
    if (!CommonService::video(CommonService::Video::Adstir).hasFailed) {
        video.show();
        sounds()->pauseBackGroundMusic();
        return;
    }
    countVideoFailure();
    if (!CommonService::video(CommonService::Video::Adstir).isInitialized) return;
    CommonService::video(CommonService::Video::Adstir).isInitialized = false;
    video.load();
}

void AdService::reportFirstVideo() {
    auto report = [](bool& isSeen, const char* event) {
        if (!std::exchange(isSeen, true)) CommonService::sendEvent(event, "1");
    };
    if (_type == VideoRewardType::DiceRecovery)
        report(player().is_seen_video_ad_in_dice_recovery, "showVideoAdInDiceRecovery");
    if (_type == VideoRewardType::VideoSquare)
        report(player().is_seen_video_ad_in_video_square, "showVideoAdInVideoSquare");
}

void AdService::playVideoOrInterstialAd(VideoRewardType type, int& presses, std::function<void()> fallback) {
    if (++presses < limits().push_play_video_ad_btn_max_count && !common()->isFailedAllVideoAd())
        return playVideoAd(type);
    presses = 0;
    if (fallback) fallback();
}

std::string AdService::getPWSSPUrl(const std::string& zoneId) {
    using namespace NativeExt::CommonNativeBridge;
    using PWUtils::StringUtil::getUrlEncodedText;
    engine::Size view = engine::viewSize();
    return "https://" + settings().adHost + "/yie/ld/nad?apiv=1.0.0&zoneid=" + zoneId +
           "&ua=" + getUrlEncodedText(getUserAgent()) + "&ad_track=" + (isAdTrackingEnabled() ? "1" : "0") +
           "&i_adid=" + getAdId() + "&ap_id=" + getUrlEncodedText(settings().appPackage) +
           "&ap_name=" + getUrlEncodedText(settings().appTitle) + "&lan=" + getLanguage() +
           "&sw=" + std::to_string(view.width) + "&sh=" + std::to_string(view.height) + "&tkf=1";
}
