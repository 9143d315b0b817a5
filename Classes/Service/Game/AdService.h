#pragma once
#include "engine/base/Events.h"
#include "engine/base/Ref.h"
#include <functional>
#include <string>
#include <vector>

struct CharaAnimEntity;

// Decides when to show an interstitial (full-screen) ad, plays reward videos, and gives the player the reward for a
// video. The screens listen to the same events of the ad networks. They get each event after this service, when the
// reward has already been granted.
class AdService : public engine::Ref {
public:
    AdService();
    ~AdService() override;

    enum class VideoRewardType { DiceRecovery = 0, VideoSquare = 1, CasinoTicket = 2 };

    // ---- Interstitial ads. When these functions return true, the caller has to show an ad ----
    bool canShowInterstitial();                                 // at random, but false for some time after an ad
    bool canShowInterstitialDiceCount();                        // call this for each throw of the die
    void setDiceCount(int throws) { _throwsUntilAd = throws; }  // until the next ad

    // ---- Reward videos ----
    bool canRecoverByVideo() const;  // whether the player can watch another video for dice today
    // Of the character who offers the video, one for each state of the popup.
    static std::vector<CharaAnimEntity> getVideoOfferAnimations(VideoRewardType type);
    void playVideoAd(VideoRewardType type);  // if one is loaded
    // Call this when the player taps the button for a video. Counts the tap in `presses`. If there is no video, or
    // after too many taps, calls `fallback`, which may show an interstitial ad instead. If the video appears later as
    // well, the player still gets only one reward.
    void playVideoOrInterstialAd(VideoRewardType type, int& presses, std::function<void()> fallback);
    VideoRewardType getVideoRewardType() const { return _type; }   // of the last video
    bool getIsReceivedVideoReward() const { return _isRewarded; }  // of the last video
    bool isRewarded(VideoRewardType type) const { return _isRewarded && _type == type; }
    void setIsReceivedVideoReward(bool received) { _isRewarded = received; }

    // AdMob replaces Adstir, the first ad network, after too many failures.
    bool shouldPlayAdMobRewardedVideo() const;
    bool shouldInitializeAdMobRewardedVideo() const { return shouldPlayAdMobRewardedVideo() && !_isAdMobInitialized; }
    void setIsInitializedAdMobRewardedVideo(bool initialized) { _isAdMobInitialized = initialized; }

    // The address from which a native ad is loaded, that is, an ad that the game draws itself. PWSSP is the service
    // that has these ads.
    static std::string getPWSSPUrl(const std::string& zoneId);

private:
    struct Network;
    Network getNetwork(VideoRewardType type) const;
    void setNextReward(VideoRewardType type);  // for the next video, or for the ad in its place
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
