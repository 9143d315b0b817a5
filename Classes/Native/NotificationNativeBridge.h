#pragma once
#include <string>

// Local notifications, which the device shows while the game is in the background.
namespace NativeExt::NotificationNativeBridge {

void initNotification();
// Shows a notification once, after `delay` seconds. Several may have the same kind.
void registerNotificationOnce(float delay, const std::string& message, int kind);
void cancelAll();
void setSubscription(bool subscribed);    // turns notifications on or off
inline void showPushPermissionAlert() {}  // this platform needs no permission

}  // namespace NativeExt::NotificationNativeBridge
