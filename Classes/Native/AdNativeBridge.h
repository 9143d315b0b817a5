#pragma once
#include "Native/Callback.h"
#include <string>

// The ads that the Java side shows: a banner, three full-screen ads ("interstitials"), a rectangle in the shop, and the
// videos of the ad networks Adstir and AdMob, for which the player gets a reward. One callback receives the codes of
// all their events.
namespace NativeExt::AdNativeBridge {

std::string getSDKId(const std::string& placement);  // returns the ad network's id for "BANNER" and the like, or ""

// These four functions control the banner at the lower edge of the phone. Another ad appears every `refreshInterval`
// seconds.
void initAdstirBanner(std::int64_t refreshInterval);
void startAdstirBanner();
void stopAdstirBanner();
void releaseAdstirBanner();

// These four functions control the ad that the game shows in a popup.
void initAdstirInterstitial();
void startAdstirInterstitial();
void stopAdstirInterstitial();
void releaseAdstirInterstitial();

// These four functions control the full-screen ad that is shown when a reward video has failed.
void initAdstirInterstitialVideoFailed();
bool startAdstirInterstitialVideoFailed();  // returns whether the ad is shown
void stopAdstirInterstitialVideoFailed();
void releaseAdstirInterstitialVideoFailed();

// These four functions control the ad in a popup at the slot machine.
void initAdstirInterstitialSlot();
void startAdstirInterstitialSlot();
void stopAdstirInterstitialSlot();
void releaseAdstirInterstitialSlot();

// These four functions control the large ad that replaces the banner in the shop when all is sold out.
void initAdstirRectangle();
void startAdstirRectangle();
void stopAdstirRectangle();
void releaseAdstirRectangle();

// Only other platforms need these three functions: here, the Java side initialises the videos by itself.
inline void initAdstirVideoDice() {}
inline void initAdstirVideoSquare() {}
inline void initAdstirVideoCasino() {}

void loadAdstirVideoDice();
void loadAdstirVideoSquare();
void loadAdstirVideoCasino();
void showAdstirVideoDice();
void showAdstirVideoSquare();
void showAdstirVideoCasino();
void initAdMobVideo();
void showAdMobVideo();

void setAdCallBack(Callback<int> callback);  // sets the one callback for the events of all ads
void cbAd(int code);                         // called by the Java side, with the code of an event

}  // namespace NativeExt::AdNativeBridge
