#pragma once
#include <string>

// Notifications that the device shows by itself while the game is away.
namespace NativeExt::NotificationNativeBridge {

void initNotification();
void registerNotificationOnce(float delay, const std::string& message, int id);
void cancelAll();
void setSubscription(bool subscribed);
inline void showPushPermissionAlert() {}  // this platform needs no permission

}  // namespace NativeExt::NotificationNativeBridge
