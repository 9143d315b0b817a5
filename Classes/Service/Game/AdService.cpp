#include "Service/Game/AdService.h"
#include "DataModel/Board/CharaAnimEntity.h"
#include "DataModel/Game/CommonParamEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Rows.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Native/AdNativeBridge.h"
#include "Native/CommonNativeBridge.h"
#include "Service/Board/SugorokuService.h"
#include "Service/Casino/CasinoService.h"
#include "Service/Game/CommonService.h"
#include "Settings.h"
#include "SoundManager.h"
#include "Utils/MathUtil.h"
#include "Utils/StringUtil.h"
#include "Utils/TimeUtil.h"
#include "engine/base/Clock.h"
#include "engine/draw/View.h"

namespace ads = NativeExt::AdNativeBridge;

static const CommonParamEntity& limits() { return game()->getCommonParam(); }

bool AdService::canShowInterstitial() {
    if (!common()->isMainTutorialFinished()) return false;
    auto now = PWUtils::TimeUtil::getNow();
    if (player().last_interstitial_ad_displayed_at + limits().ad_interstitial_show_interval >= now) return false;
    engine::SeparateRandomness separate;  // how often it comes to this depends on the time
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

std::vector<CharaAnimEntity> AdService::getVideoHost(VideoRewardType type) {
    return rowsWhere<CharaAnimEntity>([=](auto& row) { return row.video_reward_type == static_cast<int>(type); });
}

bool AdService::shouldPlayAdMobRewardedVideo() const {
    return player().failed_adstir_video_count >= limits().failed_adstir_video_max_count_android &&
           limits().is_admob_available_android;
}

// What shows and loads the videos of one kind.
struct AdService::Network {
    CommonService::VideoState& video;
    void (*load)(), (*show)();

    // Loads the next video, unless one is on its way.
    void loadNext() const {
        if (std::exchange(video.isInitialized, false)) load();
    }
};

AdService::Network AdService::networkFor(VideoRewardType type) const {
    using enum VideoRewardType;
    if (shouldPlayAdMobRewardedVideo())
        return {CommonService::video(CommonService::Video::AdMob), ads::initAdMobVideo, ads::showAdMobVideo};
    CommonService::VideoState& video = CommonService::video(CommonService::Video::Adstir);
    switch (type) {
    case DiceRecovery: return {video, ads::loadAdstirVideoDice, ads::showAdstirVideoDice};
    case VideoSquare: return {video, ads::loadAdstirVideoSquare, ads::showAdstirVideoSquare};
    case CasinoTicket: break;
    }
    return {video, ads::loadAdstirVideoCasino, ads::showAdstirVideoCasino};
}

void AdService::offer(VideoRewardType type) {
    _isRewarded = _hasVideoEnded = false;
    _type = type;
}

void AdService::playVideoAd(VideoRewardType type) {
    offer(type);
    const Network network = networkFor(type);
    if (!network.video.hasFailed) {
        network.show();
        sounds()->pauseBackGroundMusic();
    } else {
        if (!shouldPlayAdMobRewardedVideo()) ++player().failed_adstir_video_count;
        network.loadNext();
    }
    reportFirstVideo();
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
    offer(type);
    if (common()->isFailedAllVideoAd()) networkFor(type).loadNext();
    engine::notify(fallback);
}

// ---- What the networks report ----

// Whether Adstir's result came before the game restarted, and so was counted.
static bool hadEndedLoading = false;

AdService::~AdService() { hadEndedLoading = CommonService::video(CommonService::Video::Adstir).isInitialized; }

AdService::AdService() {
    using namespace GameEvent;
    auto hear = [this](auto event, auto handler) { _listeners.emplace_back(event, handler); };
    auto& adstir = CommonService::video(CommonService::Video::Adstir);
    hear(adstirVideoOnLoad, [] { player().failed_adstir_video_count = 0; });
    hear(adstirVideoOnFailed, [this] { onFailed(); });
    hear(adstirVideoOnStart, [&adstir] { adstir.isInitialized = false; });
    hear(adstirVideoOnStartFailed, [this, &adstir] {
        adstir.isInitialized = true;
        sounds()->resumeBackgroundMusic();
        onFailed();
    });
    hear(adstirVideoOnReward, [this, &adstir] {
        adstir.isRewarded = true;
        onVideoRewarded();
    });
    hear(admobVideoOnRewarded, [this] { onVideoRewarded(); });
    hear(fullScreenInterstitialClosed, [this] {
        sounds()->resumeBackgroundMusic();  // it may have paused for a video that never came
        onRewarded();
    });
    for (auto ended : {adstirVideoOnFinished, admobVideoOnClosed})
        hear(ended, [this, &adstir] {
            _hasVideoEnded = true;
            adstir.isInitialized = true;
            sounds()->resumeBackgroundMusic();
            sounds()->resumeAllEffects();
        });
    // The first network may have loaded its video, or failed to, before the game was ready to hear of it.
    if (!adstir.hasFailed)
        player().failed_adstir_video_count = 0;
    else if (adstir.isInitialized && !hadEndedLoading)
        onFailed();
}

// After enough failures the second network takes over, and needs a video too.
void AdService::onFailed() {
    ++player().failed_adstir_video_count;
    if (!shouldInitializeAdMobRewardedVideo()) return;
    _isAdMobInitialized = true;
    ads::initAdMobVideo();
}

// Some networks report the reward only after the end. The screens have to show it then.
void AdService::onVideoRewarded() {
    const bool isLate = _hasVideoEnded && !_isRewarded;
    onRewarded();
    if (isLate) engine::dispatchEvent(GameEvent::lateVideoReward);
}

void AdService::onRewarded() {
    if (!std::exchange(_isRewarded, true)) pay(_type);
}

void AdService::pay(VideoRewardType type) {
    switch (type) {
    case VideoRewardType::DiceRecovery:
        if (sugoroku()->earnVideoDice()) engine::dispatchEvent(GameEvent::closePopupRecoverDiceCount);
        return;
    case VideoRewardType::VideoSquare: return sugoroku()->earnVideoItems();
    case VideoRewardType::CasinoTicket: return casino()->earnVideoTickets();
    }
}

std::string AdService::getPWSSPUrl(const std::string& zoneId) {
    using namespace NativeExt::CommonNativeBridge;
    using PWUtils::StringUtil::getUrlEncodedText;
    engine::Size view = engine::viewSize();
    return "https://" + settings().adHost + "/yie/ld/nad?apiv=1.0.0&zoneid=" + zoneId +
           "&ua=" + getUrlEncodedText(getUserAgent()) +
           (isAdTrackingEnabled() ? "&ad_track=1&i_adid=" + getAdId() : "&ad_track=0&i_adid=") +
           "&ap_id=" + getUrlEncodedText(settings().appPackage) + "&ap_name=" + getUrlEncodedText(settings().appTitle) +
           "&lan=" + getLanguage() + "&sw=" + std::to_string(view.width) + "&sh=" + std::to_string(view.height) +
           "&tkf=1";
}
