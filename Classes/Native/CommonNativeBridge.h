#pragma once
#include "Native/Callback.h"
#include <string>

// What the game asks of the device: facts about it, permissions, mail, the native download screen, and analytics.
namespace NativeExt::CommonNativeBridge {

std::string getAppVersion();
std::string getOSVersion();
std::string getDeviceName();
std::string getAdId();
std::string getLanguage();
std::string getUserAgent();
bool isAdTrackingEnabled();
bool isInstalledApp(const std::string& package);

void openMail(const std::string& subject, const std::string& body, const std::string& address);
void showMsgBox(const std::string& text, Callback<> closed = {});
void cbShowMsgBox();  // the Java side of this platform never tells that the box was closed
void showIndicator(const std::string& text);
void hideIndicator();
inline void showReview() {}  // this platform's store has no review box

// One request at a time: a second one replaces the first one's callback.
void requestStoragePermission(Callback<bool> answered);
void requestCameraPermission(Callback<bool> answered);
void cbRequestPermission(bool granted);

void showDownloadingUI();  // the device's own progress indicator, which shows in front of a film
void updateDownloadProgression(float progress);
void hideDownloadingUI();

void sendScreen(const std::string& screen);
void sendEvent(const std::string& category, const std::string& action, const std::string& label);
void trackInAppActivity(const std::string& name, const std::string& value);
void trackInAppPurchasing(const std::string& label, const std::string& price);
void trackNewUserFunnel(const std::string& name, const std::string& value);
void metapsTrackEventWithCategory(const std::string& category, const std::string& name, int value);
void metapsTrackSpendWithCategory(const std::string& category, const std::string& name, int value);
void registerUserIdentifier(const std::string& id);

}  // namespace NativeExt::CommonNativeBridge
