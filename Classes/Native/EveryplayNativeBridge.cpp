#include "Native/EveryplayNativeBridge.h"

namespace NativeExt::EveryplayNativeBridge {

static Callback<CBType> onRecorderEvent;

bool isSupportedEveryplay() { return false; }
void startRecording(int) {}
void stopRecording() {}
void playLastRecording() {}

void setCB(Callback<CBType> onEvent) { onRecorderEvent = std::move(onEvent); }
void callback(int type) { runAndKeep(onRecorderEvent, static_cast<CBType>(type)); }

}  // namespace NativeExt::EveryplayNativeBridge
