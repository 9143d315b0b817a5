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
    AdService();  // starts to listen to the ad networks
    ~AdService() override;

    enum class VideoRewardType { DiceRecovery = 0, VideoSquare = 1, CasinoTicket = 2 };

    // ---- Interstitial ads. When these functions return true, the caller has to show an ad ----
    bool canShowInterstitial();           // decides at random whether to show an ad now; if so, stores the time
    bool canShowInterstitialDiceCount();  // counts a throw of the die; true: show an ad now
    void setDiceCount(int throws) { _throwsUntilAd = throws; }  // sets how many throws are left until the next ad

    // ---- Reward videos ----
    bool canRecoverByVideo() const;  // whether the player can watch another video for dice today
    // Returns the animations of the character who offers the video, one for each state of the popup.
    static std::vector<CharaAnimEntity> getVideoOfferAnimations(VideoRewardType type);
    void playVideoAd(VideoRewardType type);  // shows a video, if one is loaded
    // Call this when the player taps the button for a video. Counts the tap in `presses`. If there is no video, or
    // after too many taps, calls `fallback`, which may show an interstitial ad instead. If the video appears later as
    // well, the player still gets only one reward.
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

    // Returns the address from which a native ad is loaded, that is, an ad that the game draws itself. PWSSP is the
    // service that has these ads.
    static std::string getPWSSPUrl(const std::string& zoneId);

private:
    struct Network;
    Network getNetwork(VideoRewardType type) const;  // the ad network that plays this type of videos
    void setNextReward(VideoRewardType type);        // sets the reward for the next video or ad
    void onVideoMissing(const Network& network);     // counts the failure, and loads a video for the next time
    static void logVideoRequestOncePerDay(VideoRewardType type);  // tells analytics that the player wants a video
    // Adstir may have loaded a video, or failed to, before this AdService existed. Updates the number of failures
    // accordingly.
    void countEarlyAdstirResult();
    void onVideoStartFailed();    // resumes the music, and counts the failure
    void onVideoEnded();          // starts the music again after a video
    void onInterstitialClosed();  // grants the reward for a full-screen ad that was shown because there was no video
    void onVideoRewarded();       // grants the reward that the ad network has confirmed
    void grantRewardOnce();       // gives the player the reward for the last video, unless it was given before
    static void grantReward(VideoRewardType type);  // gives the player the dice, items or tickets for a video
    void countAdstirFailure();                      // after too many failures, AdMob takes over

    std::vector<engine::EventListener> _listeners;
    int _throwsUntilAd = 0;
    bool _isAdMobInitialized = false;
    // ---- The last video, or the ad that was shown instead ----
    VideoRewardType _type = VideoRewardType::DiceRecovery;
    bool _isRewarded = false, _hasVideoEnded = false;
};
