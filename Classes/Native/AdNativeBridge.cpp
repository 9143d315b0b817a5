#include "Native/AdNativeBridge.h"
#include "DataModel/Game/SDKIdsEntity.h"
#include "DataModel/Rows.h"
#include "engine/platform/Java.h"

using engine::javaCall;

namespace NativeExt::AdNativeBridge {

static Callback<int> adCallBack;

// Codes of ad events. If the Java side cannot be called, the functions below report these events themselves, as the
// game waits for them.
enum Code { NotLoaded = 101, NotStarted = 103, AdMobClosed = 303, AdMobFailed = 306 };

std::string getSDKId(const std::string& placement) {
    if (placement.empty()) return "";
    const auto ids = rowsWhere<SDKIdsEntity>([&placement](const SDKIdsEntity& id) { return id.name == placement; });
    return ids.empty() ? "" : ids.front().android_id;
}

void initAdstirBanner(std::int64_t refreshInterval) {
    javaCall("initAdstirBanner", getSDKId("BANNER"), refreshInterval);
}
void startAdstirBanner() { javaCall("startAdstirBanner"); }
void stopAdstirBanner() { javaCall("stopAdstirBanner"); }
void releaseAdstirBanner() { javaCall("releaseAdstirBanner"); }

void initAdstirInterstitial() { javaCall("initAdstirInterstitial", getSDKId("INTERSTITIAL_SUGOROKU")); }
void startAdstirInterstitial() { javaCall("startAdstirInterstitial"); }
void stopAdstirInterstitial() { javaCall("stopAdstirInterstitial"); }
void releaseAdstirInterstitial() { javaCall("releaseAdstirInterstitial"); }

void initAdstirInterstitialVideoFailed() {
    javaCall("initAdstirInterstitialVideoFailed", getSDKId("FULLSCREEN_INTERSTITIAL_MOVIE_FAIL"));
}
bool startAdstirInterstitialVideoFailed() { return javaCall<bool>("startAdstirInterstitialVideoFailed"); }
void stopAdstirInterstitialVideoFailed() { javaCall("stopAdstirInterstitialVideoFailed"); }
void releaseAdstirInterstitialVideoFailed() { javaCall("releaseAdstirInterstitialVideoFailed"); }

void initAdstirInterstitialSlot() { javaCall("initAdstirInterstitialSlot", getSDKId("INTERSTITIAL_SLOT")); }
void startAdstirInterstitialSlot() { javaCall("startAdstirInterstitialSlot"); }
void stopAdstirInterstitialSlot() { javaCall("stopAdstirInterstitialSlot"); }
void releaseAdstirInterstitialSlot() { javaCall("releaseAdstirInterstitialSlot"); }

void initAdstirRectangle() { javaCall("initAdstirRectangle", getSDKId("RECTANGLE_SHOP")); }
void startAdstirRectangle() { javaCall("startAdstirRectangle"); }
void stopAdstirRectangle() { javaCall("stopAdstirRectangle"); }
void releaseAdstirRectangle() { javaCall("releaseAdstirRectangle"); }

static void loadVideo(const char* method) {
    engine::askJava(method, {}, [] { cbAd(NotLoaded); });
}
static void showVideo(const char* method) {
    engine::askJava(method, {}, [] { cbAd(NotStarted); });
}
void loadAdstirVideoDice() { loadVideo("loadAdstirVideoDice"); }
void loadAdstirVideoSquare() { loadVideo("loadAdstirVideoSquare"); }
void loadAdstirVideoCasino() { loadVideo("loadAdstirVideoCasino"); }
void showAdstirVideoDice() { showVideo("showAdstirVideoDice"); }
void showAdstirVideoSquare() { showVideo("showAdstirVideoSquare"); }
void showAdstirVideoCasino() { showVideo("showAdstirVideoCasino"); }
void initAdMobVideo() {
    engine::askJava("initAdmobRewardedVideoAd", {}, [] { cbAd(AdMobFailed); });
}
void showAdMobVideo() {
    engine::askJava("showAdmobRewardedVideoAd", {}, [] {
        cbAd(AdMobFailed);
        cbAd(AdMobClosed);  // even after a failure, the game waits for this
    });
}

void setAdCallBack(Callback<int> callback) { adCallBack = std::move(callback); }
void cbAd(int code) { runAndKeep(adCallBack, code); }

}  // namespace NativeExt::AdNativeBridge
