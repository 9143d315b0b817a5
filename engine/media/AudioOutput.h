#pragma once
#include <string>

// For the window, the driver and scripts; the game itself uses Audio.h.
namespace engine::audio {

// Pauses all sound while the app is in the background.
void setSuspended(bool suspended);
// Frees the cached sounds; they are loaded again when they are next played.
void clearCache();

// Records what a player would hear, for scripts, which run in game time: each call of recordFor() plays on for that
// long, and appends it to the WAV file (SoundRecording.h).
void startRecording(const std::string& file);
void recordFor(double seconds);

}  // namespace engine::audio
