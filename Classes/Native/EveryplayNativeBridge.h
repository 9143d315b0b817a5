#pragma once
#include "Native/Callback.h"

// Films the screen. This platform has no recorder: it reports no support, and its requests do nothing.
namespace NativeExt::EveryplayNativeBridge {

enum class CBType { RecordingStarted = 2, RecordingStopped = 3 };  // of the rest the game takes no notice

bool isSupportedEveryplay();
void startRecording(int longestSeconds);
void stopRecording();
void playLastRecording();

// Hears all that the recorder tells, until another takes its place.
void setCB(Callback<CBType> told);
void callback(int type);

}  // namespace NativeExt::EveryplayNativeBridge
