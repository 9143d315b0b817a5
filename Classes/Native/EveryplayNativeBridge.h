#pragma once
#include "Native/Callback.h"

// Screen recording. This platform has no recorder: it reports no support, and the requests do nothing.
namespace NativeExt::EveryplayNativeBridge {

enum class CBType { RecordingStarted = 2, RecordingStopped = 3 };  // the game ignores the other codes

bool isSupportedEveryplay();
void startRecording(int longestSeconds);
void stopRecording();
void playLastRecording();

// Sets the one callback for all events of the recorder.
void setCB(Callback<CBType> onEvent);
void callback(int type);

}  // namespace NativeExt::EveryplayNativeBridge
