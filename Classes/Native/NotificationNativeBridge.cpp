#include "Native/NotificationNativeBridge.h"
#include "engine/platform/Java.h"

using engine::javaCall;

namespace NativeExt::NotificationNativeBridge {

void initNotification() { javaCall("onInitNotification"); }
void registerNotificationOnce(float delay, const std::string& message, int id) {
    javaCall("onRegisterNotificationOnce", delay, message, id);
}
void cancelAll() { javaCall("onCancelAll", 4); }
void setSubscription(bool subscribed) { javaCall("onSetSubscription", subscribed); }

}  // namespace NativeExt::NotificationNativeBridge
