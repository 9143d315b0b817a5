#pragma once
#include <string>

// What whoever runs the game does with its sound; the game itself only plays it (Audio.h).
namespace engine::audio {

// Holds all sound while the app is away. On its return everything goes on where it was.
void hold(bool held);
// Drops what was loaded; a sound that is asked for again is loaded again.
void dropLoaded();

// For scripts, whose time is the game's. From now on hear() plays on for that long, and adds to this WAV file
// (SoundRecording.h) what a player would hear.
void record(const std::string& file);
void hear(double seconds);

}  // namespace engine::audio
