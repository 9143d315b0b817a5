#pragma once
#include "engine/base/Events.h"
#include "engine/base/Ref.h"
#include <functional>
#include <string>
#include <vector>

struct CharaAnimEntity;

// Decides when to show an interstitial (full-screen) ad, and rewards the player for videos. Screens get the events of
// the ad networks after this service, when the reward has been granted.
class AdService : public engine::Ref {
public:
    AdService();
    ~AdService() override;

    enum class VideoRewardType { DiceRecovery = 0, VideoSquare = 1, CasinoTicket = 2 };

    // ---- Interstitial ads. When these functions return true, the caller has to show an ad ----
    bool canShowInterstitial();           // at random, but false for some time after an ad
    bool canShowInterstitialDiceCount();  // call for each throw of the die
    void setDiceCount(int throws) { _throwsUntilAd = throws; }

    // ---- Reward videos ----
    bool canRecoverByVideo() const;  // until the day's videos for dice are used up
    // One animation for each state of the popup, of the character who offers the video.
    static std::vector<CharaAnimEntity> getVideoOfferAnimations(VideoRewardType type);
    void playVideoAd(VideoRewardType type);  // if one is loaded
    // For a tap on the button for a video. Without a video, or after too many taps (`presses`), calls `fallback`, which
    // may show another ad. The player gets only one reward, even if the video still appears.
    void playVideoOrInterstialAd(VideoRewardType type, int& presses, std::function<void()> fallback);
    VideoRewardType getVideoRewardType() const { return _type; }   // of the last video
    bool getIsReceivedVideoReward() const { return _isRewarded; }  // of the last video
    bool isRewarded(VideoRewardType type) const { return _isRewarded && _type == type; }
    void setIsReceivedVideoReward(bool received) { _isRewarded = received; }

    // AdMob replaces Adstir after too many failures.
    bool shouldPlayAdMobRewardedVideo() const;
    bool shouldInitializeAdMobRewardedVideo() const { return shouldPlayAdMobRewardedVideo() && !_isAdMobInitialized; }
    void setIsInitializedAdMobRewardedVideo(bool initialized) { _isAdMobInitialized = initialized; }

    // For a native ad, which the game draws itself, from the service PWSSP.
    static std::string getPWSSPUrl(const std::string& zoneId);

private:
    struct Network;
    Network getNetwork(VideoRewardType type) const;
    void setNextReward(VideoRewardType type);  // also for an ad in place of the video
    void onVideoMissing(const Network& network);
    static void logVideoRequestOncePerDay(VideoRewardType type);
    void countEarlyAdstirResult();
    void onVideoStartFailed();
    void onVideoEnded();
    void onInterstitialClosed();
    void onVideoRewarded();
    void grantRewardOnce();
    static void grantReward(VideoRewardType type);
    void countAdstirFailure();

    std::vector<engine::EventListener> _listeners;
    int _throwsUntilAd = 0;
    bool _isAdMobInitialized = false;
    // ---- The last video, or the ad that was shown instead ----
    VideoRewardType _type = VideoRewardType::DiceRecovery;
    bool _isRewarded = false, _hasVideoEnded = false;
};
