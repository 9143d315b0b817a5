#include "Native/NotificationNativeBridge.h"
#include "engine/platform/Java.h"

using engine::javaCall;

namespace NativeExt::NotificationNativeBridge {

void initNotification() { javaCall("onInitNotification"); }
void registerNotificationOnce(float delay, const std::string& message, int kind) {
    javaCall("onRegisterNotificationOnce", delay, message, kind);
}
void cancelAll() {
    constexpr int kindCount = 4;  // the Java side ignores this number
    javaCall("onCancelAll", kindCount);
}
void setSubscription(bool subscribed) { javaCall("onSetSubscription", subscribed); }

}  // namespace NativeExt::NotificationNativeBridge
