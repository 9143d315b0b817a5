#pragma once
#include "Native/Callback.h"
#include <string>

// Most of these functions call the app's Java side.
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
void cbShowMsgBox();                          // never called on this platform
void showIndicator(const std::string& text);  // a loading circle
void hideIndicator();
inline void showReview() {}  // this platform's store has no such popup

// Both permissions share one callback: request the second one only after the answer to the first.
void requestStoragePermission(Callback<bool> answered);
void requestCameraPermission(Callback<bool> answered);
void cbRequestPermission(bool granted);  // called by the Java side

void showDownloadingUI();  // a progress bar in front of everything, as a playing film hides the game's own one
void updateDownloadProgression(float progress);
void hideDownloadingUI();

// For analytics.
void sendScreen(const std::string& screen);
void sendEvent(const std::string& category, const std::string& action, const std::string& label);
void trackInAppActivity(const std::string& name, const std::string& value);
void trackInAppPurchasing(const std::string& label, const std::string& price);
void trackNewUserFunnel(const std::string& name, const std::string& value);
void metapsTrackEventWithCategory(const std::string& category, const std::string& name, int value);
void metapsTrackSpendWithCategory(const std::string& category, const std::string& name, int value);
void registerUserIdentifier(const std::string& id);

}  // namespace NativeExt::CommonNativeBridge
