#pragma once
#include <string>

// For the engine's platform code. The game itself uses Audio.h.
namespace engine::audio {

// True while the app is in the background.
void setSuspended(bool suspended);
// For a suspended game: an open device wakes the processor 43 times a second, even to play silence. setSuspended(false)
// opens it again.
void closeDevice();
void clearCache();

// From now on, recordFor() appends what a player would hear to this WAV file, as SoundRecording.h describes.
void startRecording(const std::string& file);
// Lets all sounds play on for that time. Does nothing before startRecording().
void recordFor(double seconds);

}  // namespace engine::audio
