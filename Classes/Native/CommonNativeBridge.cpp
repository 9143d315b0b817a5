#include "Native/CommonNativeBridge.h"
#include "engine/platform/Java.h"

using engine::javaCall;

namespace NativeExt::CommonNativeBridge {

static Callback<> onMessageClosed;
static Callback<bool> onPermissionAnswered;

static void requestPermission(const char* method, Callback<bool> answered) {
    onPermissionAnswered = std::move(answered);
    engine::askJava(method, {}, [] { cbRequestPermission(false); });
}

std::string getAppVersion() { return javaCall<std::string>("getVerString"); }
std::string getOSVersion() { return javaCall<std::string>("getOSVersion"); }
std::string getDeviceName() { return javaCall<std::string>("getDeviceName"); }
std::string getAdId() { return javaCall<std::string>("getAdvertisingId"); }
std::string getLanguage() { return javaCall<std::string>("getLanguage"); }

std::string getUserAgent() {
    static std::string userAgent;
    if (userAgent.empty()) userAgent = javaCall<std::string>("getUserAgent");
    return userAgent;
}

bool isAdTrackingEnabled() { return javaCall<bool>("isAdTrackingEnabled"); }
bool isInstalledApp(const std::string& package) { return javaCall<bool>("isInstalledApp", package); }

void openMail(const std::string& subject, const std::string& body, const std::string& address) {
    javaCall("openMail", subject, body, address);
}

void showMsgBox(const std::string& text, Callback<> closed) {
    onMessageClosed = std::move(closed);
    javaCall("showMsg", text);
}
void cbShowMsgBox() { runOnce(onMessageClosed); }

void showIndicator(const std::string& text) { javaCall("onShowIndicator", text); }
void hideIndicator() { javaCall("onHideIndicator"); }

void requestStoragePermission(Callback<bool> answered) {
    requestPermission("requestStoragePermission", std::move(answered));
}
void requestCameraPermission(Callback<bool> answered) {
    requestPermission("requestCameraPermission", std::move(answered));
}
void cbRequestPermission(bool granted) { runOnce(onPermissionAnswered, granted); }

void showDownloadingUI() { javaCall("showDownloadingUI"); }
void updateDownloadProgression(float progress) { javaCall("updateDownloadProgression", progress); }
void hideDownloadingUI() { javaCall("hideDownloadingUI"); }

void sendScreen(const std::string& screen) { javaCall("sendScreen", screen); }
void sendEvent(const std::string& category, const std::string& action, const std::string& label) {
    javaCall("sendEvent", category, action, label);
}
void trackInAppActivity(const std::string& name, const std::string& value) {
    javaCall("trackInAppActivity", name, value);
}
void trackInAppPurchasing(const std::string& label, const std::string& price) {
    javaCall("trackInAppPurchasing", label, price);
}
void trackNewUserFunnel(const std::string& name, const std::string& value) {
    javaCall("trackNewUserFunnel", name, value);
}
void metapsTrackEventWithCategory(const std::string& category, const std::string& name, int value) {
    javaCall("metapsTrackEventWithCategory", category, name, value);
}
void metapsTrackSpendWithCategory(const std::string& category, const std::string& name, int value) {
    javaCall("metapsTrackSpendWithCategory", category, name, value);
}
void registerUserIdentifier(const std::string& id) { javaCall("registerUserIdentifier", id); }

}  // namespace NativeExt::CommonNativeBridge
