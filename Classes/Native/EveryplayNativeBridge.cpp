#include "Native/EveryplayNativeBridge.h"

namespace NativeExt::EveryplayNativeBridge {

static Callback<CBType> whenTold;

bool isSupportedEveryplay() { return false; }
void startRecording(int) {}
void stopRecording() {}
void playLastRecording() {}

void setCB(Callback<CBType> told) { whenTold = std::move(told); }
void callback(int type) { runAndKeep(whenTold, static_cast<CBType>(type)); }

}  // namespace NativeExt::EveryplayNativeBridge
