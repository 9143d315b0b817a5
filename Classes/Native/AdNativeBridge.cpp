#include "Native/AdNativeBridge.h"
#include "DataModel/Game/SDKIdsEntity.h"
#include "DataModel/Rows.h"
#include "engine/platform/Java.h"

using engine::javaCall;

namespace NativeExt::AdNativeBridge {

static Callback<int> adCallBack;

// The events that are reported here when the Java side cannot load or show a video. See the table in CommonService.cpp.
enum Code { NotLoaded = 101, NotStarted = 103, AdMobClosed = 303, AdMobFailed = 306 };

std::string getSDKId(const std::string& place) {
    if (place.empty()) return "";
    const auto ids = rowsWhere<SDKIdsEntity>([&place](const SDKIdsEntity& id) { return id.name == place; });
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

static void load(const char* method) {
    engine::askJava(method, {}, [] { cbAd(NotLoaded); });
}
static void show(const char* method) {
    engine::askJava(method, {}, [] { cbAd(NotStarted); });
}
void loadAdstirVideoDice() { load("loadAdstirVideoDice"); }
void loadAdstirVideoSquare() { load("loadAdstirVideoSquare"); }
void loadAdstirVideoCasino() { load("loadAdstirVideoCasino"); }
void showAdstirVideoDice() { show("showAdstirVideoDice"); }
void showAdstirVideoSquare() { show("showAdstirVideoSquare"); }
void showAdstirVideoCasino() { show("showAdstirVideoCasino"); }
void initAdMobVideo() {
    engine::askJava("initAdmobRewardedVideoAd", {}, [] { cbAd(AdMobFailed); });
}
void showAdMobVideo() {
    engine::askJava("showAdmobRewardedVideoAd", {}, [] {
        cbAd(AdMobFailed);
        cbAd(AdMobClosed);
    });
}

void setAdCallBack(Callback<int> callback) { adCallBack = std::move(callback); }
void cbAd(int code) { runAndKeep(adCallBack, code); }

}  // namespace NativeExt::AdNativeBridge
