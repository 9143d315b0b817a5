#pragma once
#include "engine/media/Mixer.h"
#include <fstream>

namespace engine {

// Writes down what a Mixer plays, as a WAV file of four channels: the music's left and right, then those of the
// effects. A player mixes them, and a test can tell them apart.
class SoundRecording {
public:
    void start(const std::string& file);  // goes on at the end of an existing file
    bool isRunning() const { return _file.is_open(); }
    void run(Mixer& mixer, double seconds);

private:
    std::fstream _file;
    double _owed = 0;  // samples, since a frame is no whole number of them
};

}  // namespace engine
