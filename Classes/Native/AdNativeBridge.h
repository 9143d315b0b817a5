#pragma once
#include "Native/Callback.h"
#include <string>

// The ads that the Java side shows: a banner, three full-screen ads ("interstitials"), a rectangle in the shop, and the
// videos of two ad networks, for which the player gets a reward. One callback receives the codes of all their events.
namespace NativeExt::AdNativeBridge {

std::string getSDKId(const std::string& place);  // the ad network's id for a place such as "BANNER"; "": none

void initAdstirBanner(std::int64_t refreshInterval);
void startAdstirBanner();
void stopAdstirBanner();
void releaseAdstirBanner();

void initAdstirInterstitial();
void startAdstirInterstitial();
void stopAdstirInterstitial();
void releaseAdstirInterstitial();

// The interstitial that replaces a reward video that has failed.
void initAdstirInterstitialVideoFailed();
bool startAdstirInterstitialVideoFailed();  // returns whether it is shown
void stopAdstirInterstitialVideoFailed();
void releaseAdstirInterstitialVideoFailed();

void initAdstirInterstitialSlot();
void startAdstirInterstitialSlot();
void stopAdstirInterstitialSlot();
void releaseAdstirInterstitialSlot();

void initAdstirRectangle();
void startAdstirRectangle();
void stopAdstirRectangle();
void releaseAdstirRectangle();

// Only other platforms need these: here, the Java side initialises the videos by itself.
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
