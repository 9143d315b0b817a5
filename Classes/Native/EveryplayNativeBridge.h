#pragma once
#include "Native/Callback.h"

// Functions that record the screen. On other platforms, the service Everyplay does that. This platform has no recorder,
// so these functions do nothing.
namespace NativeExt::EveryplayNativeBridge {

enum class CBType { RecordingStarted = 2, RecordingStopped = 3 };  // the game ignores the other codes

bool isSupportedEveryplay();
void startRecording(int longestSeconds);
void stopRecording();
void playLastRecording();

void setCB(Callback<CBType> onEvent);
void callback(int type);

}  // namespace NativeExt::EveryplayNativeBridge
