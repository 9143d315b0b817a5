#pragma once
#include "Native/Callback.h"
#include <string>

// The ads that the Java side shows: a banner, three full-screen ads ("interstitials"), a rectangle in the shop, and the
// videos of the ad networks Adstir and AdMob, for which the player gets a reward. One callback receives the codes of
// all their events.
namespace NativeExt::AdNativeBridge {

std::string getSDKId(const std::string& placement);  // the ad network's id for "BANNER" and the like, or ""

// The banner at the lower edge of the phone. Another ad appears every `refreshInterval` seconds.
void initAdstirBanner(std::int64_t refreshInterval);
void startAdstirBanner();
void stopAdstirBanner();
void releaseAdstirBanner();

// The ad that the game shows in a popup.
void initAdstirInterstitial();
void startAdstirInterstitial();
void stopAdstirInterstitial();
void releaseAdstirInterstitial();

// The full-screen ad that is shown when a reward video has failed.
void initAdstirInterstitialVideoFailed();
bool startAdstirInterstitialVideoFailed();  // whether the ad is shown
void stopAdstirInterstitialVideoFailed();
void releaseAdstirInterstitialVideoFailed();

// The ad in a popup at the slot machine.
void initAdstirInterstitialSlot();
void startAdstirInterstitialSlot();
void stopAdstirInterstitialSlot();
void releaseAdstirInterstitialSlot();

// The large ad that replaces the banner in the shop when all is sold out.
void initAdstirRectangle();
void startAdstirRectangle();
void stopAdstirRectangle();
void releaseAdstirRectangle();

// Only for other platforms: here, the Java side initialises the videos by itself.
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

void setAdCallBack(Callback<int> callback);  // the one callback for the events of all ads
void cbAd(int code);                         // called by the Java side, with the code of an event

}  // namespace NativeExt::AdNativeBridge
