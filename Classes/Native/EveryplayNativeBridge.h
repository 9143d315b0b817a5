#pragma once
#include "Native/Callback.h"

// Records the screen with the service Everyplay. This platform lacks it, so these functions do nothing.
namespace NativeExt::EveryplayNativeBridge {

enum class CBType { RecordingStarted = 2, RecordingStopped = 3 };  // other codes are ignored

bool isSupportedEveryplay();
void startRecording(int longestSeconds);
void stopRecording();
void playLastRecording();

void setCB(Callback<CBType> onEvent);
void callback(int type);

}  // namespace NativeExt::EveryplayNativeBridge
