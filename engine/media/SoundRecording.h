#pragma once
#include "engine/media/Mixer.h"
#include <fstream>

namespace engine {

// Records a Mixer to a WAV file of four channels: left and right of the music, then of the effects. A media player
// mixes them, and a test can tell them apart.
class SoundRecording {
public:
    void start(const std::string& file);  // appends to an existing file
    bool isRunning() const { return _file.is_open(); }
    // Lets the mixer play on for that long, and appends what it plays to the file. Does nothing before start().
    void record(Mixer& mixer, double seconds);

private:
    void append(const std::vector<std::int16_t>& samples);

    std::fstream _file;
    double _dueSamples = 0;  // how many samples to record next; between calls of record(), less than one
};

}  // namespace engine
