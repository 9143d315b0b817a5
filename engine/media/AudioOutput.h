#pragma once
#include <string>

// For the window, the driver and scripts; the game itself uses Audio.h.
namespace engine::audio {

// Pauses or resumes all sound. For the time when the app is in the background.
void setSuspended(bool suspended);
// Frees the memory of all loaded sounds. They are loaded again when they are next played.
void clearCache();

// For scripts: records what a player would hear. Each call of recordFor() lets that much time pass for all sounds, and
// appends it to the WAV file (see SoundRecording.h).
void startRecording(const std::string& file);
void recordFor(double seconds);

}  // namespace engine::audio
