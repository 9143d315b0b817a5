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

// Despite its name, decides whether the caller shows a full-screen ad now: by chance, and only if the last one is long
// enough ago. True counts as a shown ad, so its time is noted.
bool AdService::canShowInterstitial() {
    if (!common()->isMainTutorialFinished()) return false;
    const std::int64_t now = PWUtils::TimeUtil::getNow();
    const std::int64_t nextAdAt = player().last_interstitial_ad_displayed_at + limits().ad_interstitial_show_interval;
    if (now <= nextAdAt) return false;
    engine::ScopedRandomSequence ownSequence;  // must not change the next throws of the die
    const double percent = PWUtils::MathUtil::getRandom_0_1() * 100;
    if (percent > limits().ad_interstitial_show_percent) return false;  // the next call draws again
    player().last_interstitial_ad_displayed_at = now;
    return true;
}

// Counts the party's turns on the board. After a certain number of them, this returns true, and the caller has to show
// a full-screen ad.
bool AdService::canShowInterstitialDiceCount() {
    if (_throwsUntilAd > 0) {
        --_throwsUntilAd;
        return false;
    }
    _throwsUntilAd = limits().ad_interstitial_show_diceroll_count;
    return true;
}

bool AdService::canRecoverByVideo() const { return player().available_video_count > 0; }

std::vector<CharaAnimEntity> AdService::getVideoOfferAnimations(VideoRewardType type) {
    return rowsWhere<CharaAnimEntity>([=](auto& row) { return row.video_reward_type == static_cast<int>(type); });
}

bool AdService::shouldPlayAdMobRewardedVideo() const {
    return player().failed_adstir_video_count >= limits().failed_adstir_video_max_count_android &&
           limits().is_admob_available_android;
}

struct AdService::Network {
    CommonService::VideoState& video;
    void (*load)(), (*show)();

    void loadNextVideo() const {
        if (!video.canLoad) return;
        video.canLoad = false;
        load();
    }
};

// The ad network that shows the next video, with its functions for loading and showing one. Usually, this is Adstir,
// but after too many failures, AdMob takes its place.
AdService::Network AdService::getNetwork(VideoRewardType type) const {
    using enum VideoRewardType;
    if (shouldPlayAdMobRewardedVideo())
        return {CommonService::video(CommonService::Video::AdMob), ads::initAdMobVideo, ads::showAdMobVideo};
    // Adstir has separate functions for each type of reward.
    CommonService::VideoState& video = CommonService::video(CommonService::Video::Adstir);
    if (type == DiceRecovery) return {video, ads::loadAdstirVideoDice, ads::showAdstirVideoDice};
    if (type == VideoSquare) return {video, ads::loadAdstirVideoSquare, ads::showAdstirVideoSquare};
    return {video, ads::loadAdstirVideoCasino, ads::showAdstirVideoCasino};
}

void AdService::setNextReward(VideoRewardType type) {
    _type = type;
    _isRewarded = false;
    _hasVideoEnded = false;
}

// Called when the player wants to watch a video for this type of reward.
void AdService::playVideoAd(VideoRewardType type) {
    setNextReward(type);
    const Network network = getNetwork(type);
    if (network.video.hasVideo) {
        network.show();
        sounds()->pauseBackGroundMusic();  // until the end of the video
    } else {
        onVideoMissing(network);  // begins to load one for the next try
    }
    logVideoRequestOncePerDay(type);
}

void AdService::onVideoMissing(const Network& network) {
    const bool isAdstir = !shouldPlayAdMobRewardedVideo();
    if (isAdstir) ++player().failed_adstir_video_count;
    network.loadNextVideo();
}

// CommonService resets the flag when a new day begins.
static void reportOnceADay(const std::string& event, bool& isReported) {
    if (isReported) return;
    isReported = true;
    CommonService::sendEvent(event, "1");
}

void AdService::logVideoRequestOncePerDay(VideoRewardType type) {
    if (type == VideoRewardType::DiceRecovery)
        reportOnceADay("showVideoAdInDiceRecovery", player().is_seen_video_ad_in_dice_recovery);
    if (type == VideoRewardType::VideoSquare)
        reportOnceADay("showVideoAdInVideoSquare", player().is_seen_video_ad_in_video_square);
}

// Called when the player taps a button that promises a reward for a video. If there is no video, or if several taps
// have not brought one, `fallback` is called: it may show a full-screen ad for the same reward.
void AdService::playVideoOrInterstialAd(VideoRewardType type, int& presses, std::function<void()> fallback) {
    ++presses;  // the button's taps since the last `fallback`
    const bool hasVideo = !common()->isFailedAllVideoAd();
    // After so many taps, the game no longer expects a video to start, and calls `fallback` instead.
    const bool mayTryVideo = presses < limits().push_play_video_ad_btn_max_count;
    if (hasVideo && mayTryVideo) {
        playVideoAd(type);
        return;
    }
    presses = 0;
    setNextReward(type);                              // for the ad that `fallback` may show
    if (!hasVideo) getNetwork(type).loadNextVideo();  // for the next tap
    engine::notify(fallback);
}

// ---- The events of the ad networks ----

// When the game restarts, a new AdService replaces the old one. If Adstir's last video has loaded or failed by then
// (canLoad), the old one has counted that, and the new one must not count it again.
static bool wasCountedBeforeRestart = false;

AdService::~AdService() { wasCountedBeforeRestart = CommonService::video(CommonService::Video::Adstir).canLoad; }

AdService::AdService() {
    using namespace GameEvent;
    auto listen = [this](auto event, auto handler) { _listeners.emplace_back(event, handler); };
    listen(adstirVideoOnLoad, [] { player().failed_adstir_video_count = 0; });
    listen(adstirVideoOnFailed, [this] { countAdstirFailure(); });
    // Adstir cannot load the next video while one is playing.
    listen(adstirVideoOnStart, [] { CommonService::video(CommonService::Video::Adstir).canLoad = false; });
    listen(adstirVideoOnStartFailed, [this] { onVideoStartFailed(); });
    listen(adstirVideoOnReward, [this] { onVideoRewarded(); });
    listen(adstirVideoOnFinished, [this] { onVideoEnded(); });
    listen(admobVideoOnRewarded, [this] { onVideoRewarded(); });
    listen(admobVideoOnClosed, [this] { onVideoEnded(); });
    listen(fullScreenInterstitialClosed, [this] { onInterstitialClosed(); });
    countEarlyAdstirResult();  // from before this service listened
}

// Called when this service is created. The ad network Adstir has begun to load its first video before that, and may
// have failed by now. The game counts such failures: after several in a row, it uses another network.
void AdService::countEarlyAdstirResult() {
    const CommonService::VideoState& adstir = CommonService::video(CommonService::Video::Adstir);
    if (adstir.hasVideo) {
        player().failed_adstir_video_count = 0;
        return;
    }
    // canLoad is false while Adstir is loading a video, and true again after a failure.
    const bool isStillLoading = !adstir.canLoad;
    // If the game has restarted while the app stayed open, the former AdService has already counted the failure.
    if (isStillLoading || wasCountedBeforeRestart) return;
    countAdstirFailure();
}

void AdService::countAdstirFailure() {
    ++player().failed_adstir_video_count;
    if (!shouldInitializeAdMobRewardedVideo()) return;
    _isAdMobInitialized = true;
    ads::initAdMobVideo();
}

void AdService::onVideoStartFailed() {
    CommonService::video(CommonService::Video::Adstir).canLoad = true;
    sounds()->resumeBackgroundMusic();
    countAdstirFailure();
}

void AdService::onVideoEnded() {
    _hasVideoEnded = true;
    CommonService::video(CommonService::Video::Adstir).canLoad = true;
    sounds()->resumeBackgroundMusic();
    sounds()->resumeAllEffects();
}

// An interstitial replaces a video, and brings the same reward.
void AdService::onInterstitialClosed() {
    sounds()->resumeBackgroundMusic();  // may be paused for a video that did not start
    grantRewardOnce();
}

// Some networks report the reward only after the screens have looked for it: these screens need another event.
void AdService::onVideoRewarded() {
    const bool isLate = _hasVideoEnded && !_isRewarded;
    grantRewardOnce();
    if (isLate) engine::dispatchEvent(GameEvent::lateVideoReward);
}

void AdService::grantRewardOnce() {
    if (_isRewarded) return;
    _isRewarded = true;
    grantReward(_type);
}

void AdService::grantReward(VideoRewardType type) {
    switch (type) {
    case VideoRewardType::DiceRecovery: {
        const bool hasRecovered = sugoroku()->grantDiceForVideo();  // false if no die was missing
        if (hasRecovered) engine::dispatchEvent(GameEvent::closePopupRecoverDiceCount);
        break;
    }
    case VideoRewardType::VideoSquare: sugoroku()->grantItemsForVideo(); break;
    case VideoRewardType::CasinoTicket: casino()->grantTicketsForVideo(); break;
    }
}

// At this address, the ad service PWSSP chooses an ad for the player's phone, language and screen.
std::string AdService::getPWSSPUrl(const std::string& zoneId) {
    using namespace NativeExt::CommonNativeBridge;
    using PWUtils::StringUtil::getUrlEncodedText;
    const engine::Size view = engine::viewSize();
    const std::string tracking = isAdTrackingEnabled() ? "&ad_track=1&i_adid=" + getAdId() : "&ad_track=0&i_adid=";
    return "https://" + settings().adHost + "/yie/ld/nad?apiv=1.0.0&zoneid=" + zoneId +
           "&ua=" + getUrlEncodedText(getUserAgent()) + tracking +
           "&ap_id=" + getUrlEncodedText(settings().appPackage) + "&ap_name=" + getUrlEncodedText(settings().appTitle) +
           "&lan=" + getLanguage() + "&sw=" + std::to_string(view.width) + "&sh=" + std::to_string(view.height) +
           "&tkf=1";
}
