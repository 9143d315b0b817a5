#pragma once
#include <string>

// Local notifications, for while the game is in the background.
namespace NativeExt::NotificationNativeBridge {

// Also asks the player for permission, if the device has not done so yet.
void initNotification();
// `delay`: in seconds. `kind`: what it is about; several notifications can share a kind.
void registerNotificationOnce(float delay, const std::string& message, int kind);
void cancelAll();  // those not shown yet
void setSubscription(bool subscribed);
inline void showPushPermissionAlert() {}  // for other platforms: here, initNotification() asks

}  // namespace NativeExt::NotificationNativeBridge
