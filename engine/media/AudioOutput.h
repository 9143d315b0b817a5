#pragma once
#include <string>

// These functions are for the engine's platform code, which runs the window and the scripts. The game itself uses
// Audio.h.
namespace engine::audio {

// Pauses all sounds while the app is in the background.
void setSuspended(bool suspended);
// Frees the memory of all sounds. They are loaded again when they are next played.
void clearCache();

// From now on, recordFor() appends to this WAV file what a player would hear. SoundRecording.h describes the file.
void startRecording(const std::string& file);
// Lets all sounds play on for that time, and records them. Does nothing before startRecording().
void recordFor(double seconds);

}  // namespace engine::audio
