#pragma once
#include <string>

// Local notifications, which the device shows while the game is in the background.
namespace NativeExt::NotificationNativeBridge {

void initNotification();
void registerNotificationOnce(float delay, const std::string& message, int kind);  // several may share a kind
void cancelAll();
void setSubscription(bool subscribed);
inline void showPushPermissionAlert() {}  // this platform needs no permission

}  // namespace NativeExt::NotificationNativeBridge
