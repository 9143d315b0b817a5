#pragma once
#include <string>

// Local notifications, which the device shows while the game is in the background.
namespace NativeExt::NotificationNativeBridge {

// Lets the device ask the player for the permission to show notifications, if it has not asked yet.
void initNotification();
// `delay`: in seconds. `kind` says what the notification is about. Several notifications can have the same kind.
void registerNotificationOnce(float delay, const std::string& message, int kind);
void cancelAll();                         // those that have not been shown yet
void setSubscription(bool subscribed);    // true: the player wants notifications
inline void showPushPermissionAlert() {}  // only for other platforms: here, initNotification() asks

}  // namespace NativeExt::NotificationNativeBridge
