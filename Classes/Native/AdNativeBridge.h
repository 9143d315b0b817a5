#pragma once
#include "Native/Callback.h"
#include <string>

// The ads that the Java side shows: a banner, three full-screen ads ("interstitials"), a rectangle in the shop, and the
// reward videos of Adstir and AdMob. One callback receives the events of all.
namespace NativeExt::AdNativeBridge {

std::string getSDKId(const std::string& placement);  // `placement`: such as "BANNER"; unknown: ""

// The banner. `refreshInterval`: seconds until the next ad.
void initAdstirBanner(std::int64_t refreshInterval);
void startAdstirBanner();
void stopAdstirBanner();
void releaseAdstirBanner();

// The ad in a popup.
void initAdstirInterstitial();
void startAdstirInterstitial();
void stopAdstirInterstitial();
void releaseAdstirInterstitial();

// The ad after a reward video has failed.
void initAdstirInterstitialVideoFailed();
bool startAdstirInterstitialVideoFailed();
void stopAdstirInterstitialVideoFailed();
void releaseAdstirInterstitialVideoFailed();

// The ad in a popup at the slot machine.
void initAdstirInterstitialSlot();
void startAdstirInterstitialSlot();
void stopAdstirInterstitialSlot();
void releaseAdstirInterstitialSlot();

// The ad that replaces the banner in the shop when all is sold out.
void initAdstirRectangle();
void startAdstirRectangle();
void stopAdstirRectangle();
void releaseAdstirRectangle();

// For other platforms: here, the Java side does this by itself.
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

void setAdCallBack(Callback<int> callback);
void cbAd(int code);  // called by the Java side

}  // namespace NativeExt::AdNativeBridge
