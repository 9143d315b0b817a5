#pragma once
#include "engine/base/Events.h"
#include "engine/base/Ref.h"
#include <functional>
#include <string>
#include <vector>

struct CharaAnimEntity;

// Decides when to show an interstitial (full-screen) ad, plays reward videos, and gives the player the reward for a
// video. The screens listen to the same events of the ad networks as this service, but get them later: then the reward
// is granted.
class AdService : public engine::Ref {
public:
    AdService();
    ~AdService() override;

    enum class VideoRewardType { DiceRecovery = 0, VideoSquare = 1, CasinoTicket = 2 };

    // ---- Interstitial ads. When these functions return true, the caller has to show one ----
    bool canShowInterstitial();           // returns true at random, but not more often than the master data allows
    bool canShowInterstitialDiceCount();  // call this for each throw of the die; returns true after a number of them
    void setDiceCount(int throws) { _throwsUntilAd = throws; }  // sets how many throws are left until the next ad

    // ---- Reward videos ----
    bool canRecoverByVideo() const;  // whether the player can watch another video for dice today
    // The character who offers the video. Each row is an animation of this character, for a state of the popup.
    static std::vector<CharaAnimEntity> getVideoHost(VideoRewardType type);
    void playVideoAd(VideoRewardType type);  // shows a video, if one is loaded
    // Call this when the player taps the button for a video. `presses` counts these taps. If there is no video, or
    // after too many taps, `fallback` is called, which may show an interstitial ad instead. If the video appears, too,
    // the player gets only one reward.
    void playVideoOrInterstialAd(VideoRewardType type, int& presses, std::function<void()> fallback);
    VideoRewardType getVideoRewardType() const { return _type; }   // the type of the last video
    bool getIsReceivedVideoReward() const { return _isRewarded; }  // whether the last video's reward was given
    // Whether the player has got the reward for the last video, and the video was of this type.
    bool isRewarded(VideoRewardType type) const { return _isRewarded && _type == type; }
    void setIsReceivedVideoReward(bool received) { _isRewarded = received; }

    // AdMob replaces Adstir, the first ad network, after too many failures.
    bool shouldPlayAdMobRewardedVideo() const;  // whether AdMob plays the videos now
    // Whether AdMob still has to load its first video.
    bool shouldInitializeAdMobRewardedVideo() const { return shouldPlayAdMobRewardedVideo() && !_isAdMobInitialized; }
    void setIsInitializedAdMobRewardedVideo(bool initialized) { _isAdMobInitialized = initialized; }

    // The address from which a native ad is loaded: one that the game draws itself. PWSSP is the service that has these
    // ads.
    static std::string getPWSSPUrl(const std::string& zoneId);

private:
    struct Network;
    Network getNetwork(VideoRewardType type) const;   // the ad network that plays this type of videos
    void resetReward(VideoRewardType type);           // notes that the next video or ad was not rewarded yet
    static void logFirstVideo(VideoRewardType type);  // reports the first video of a day to analytics
    void handleEarlierAdstirResult();                 // handles what Adstir reported before this service existed
    void onVideoEnded();                              // called when the player has closed the video
    void onVideoRewarded();                           // called when the ad network has confirmed the reward
    void grantRewardOnce();  // gives the player the reward for the last video, unless it was given before
    static void grantReward(VideoRewardType type);  // gives the player dice, items or tickets
    void onFailed();                                // called when Adstir has no video

    std::vector<engine::EventListener> _listeners;
    int _throwsUntilAd = 0;
    bool _isAdMobInitialized = false;
    // ---- The last video, or the ad that was shown instead ----
    VideoRewardType _type = VideoRewardType::DiceRecovery;
    bool _isRewarded = false, _hasVideoEnded = false;
};
