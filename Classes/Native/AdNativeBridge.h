#pragma once
#include "Native/Callback.h"
#include <string>

// The ads that the Java side shows: a banner, three full-screen interstitials, the shop's rectangle, and reward videos
// from two networks. Their events all arrive as codes at one ad callback.
namespace NativeExt::AdNativeBridge {

std::string getSDKId(const std::string& place);  // the networks' id for an ad place; "" when there is none

void initAdstirBanner(std::int64_t refreshInterval);
void startAdstirBanner();
void stopAdstirBanner();
void releaseAdstirBanner();

void initAdstirInterstitial();
void startAdstirInterstitial();
void stopAdstirInterstitial();
void releaseAdstirInterstitial();

// Shown when a reward video failed.
void initAdstirInterstitialVideoFailed();
bool startAdstirInterstitialVideoFailed();  // whether it is shown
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

// Other platforms set their videos up through these. Here the Java side does it by itself.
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
void cbAd(int code);

}  // namespace NativeExt::AdNativeBridge
