#pragma once
#include "engine/base/Events.h"
#include "engine/base/Ref.h"
#include <functional>
#include <string>
#include <vector>

struct CharaAnimEntity;

// Decides when an interstitial ad may be shown and which network plays a reward video, and pays for the videos that the
// player has seen. It shows nothing itself: the screens hear the same events later, and refresh.
class AdService : public engine::Ref {
public:
    AdService();
    ~AdService() override;

    enum class VideoRewardType { DiceRecovery = 0, VideoSquare = 1, CasinoTicket = 2 };

    // ---- Full-screen ads ----
    bool canShowInterstitial();           // by chance, at most once in an interval
    bool canShowInterstitialDiceCount();  // after some throws; counts this one
    void setDiceCount(int throws) { _throwsLeft = throws; }

    // ---- Reward videos ----
    bool canRecoverByVideo() const;
    static std::vector<CharaAnimEntity> getVideoHost(VideoRewardType type);  // a row for each state of her popup
    void playVideoAd(VideoRewardType type);
    // Plays a video and counts the press in `presses`. When no video is available, or after too many presses, calls
    // `fallback`, which may show an ad in its place. Should both come, only the first to end pays.
    void playVideoOrInterstialAd(VideoRewardType type, int& presses, std::function<void()> fallback);
    VideoRewardType getVideoRewardType() const { return _type; }
    bool getIsReceivedVideoReward() const { return _isRewarded; }
    bool isRewarded(VideoRewardType type) const { return _isRewarded && _type == type; }  // for the last video
    void setIsReceivedVideoReward(bool received) { _isRewarded = received; }

    // The second network takes over after too many failures of the first.
    bool shouldPlayAdMobRewardedVideo() const;
    bool shouldInitializeAdMobRewardedVideo() const { return shouldPlayAdMobRewardedVideo() && !_isAdMobInitialized; }
    void setIsInitializedAdMobRewardedVideo(bool initialized) { _isAdMobInitialized = initialized; }

    // ---- Native ads: the URL from which the network serves one ----
    static std::string getPWSSPUrl(const std::string& zoneId);

private:
    struct Network;
    Network networkFor(VideoRewardType type) const;
    void offer(VideoRewardType type);
    void reportFirstVideo();
    void onVideoRewarded();
    void onRewarded();
    static void pay(VideoRewardType type);
    void onFailed();

    std::vector<engine::EventListener> _listeners;
    int _throwsLeft = 0;
    bool _isAdMobInitialized = false, _isRewarded = false, _hasVideoEnded = false;
    VideoRewardType _type = VideoRewardType::DiceRecovery;
};
