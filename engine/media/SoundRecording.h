#pragma once
#include "engine/media/Mixer.h"
#include <fstream>

namespace engine {

// Records what a Mixer plays, as a WAV file with four channels: music left and right, effects left and right. So a test
// can check them separately.
class SoundRecording {
public:
    void start(const std::string& file);  // appends to the file if it exists
    bool isRunning() const { return _file.is_open(); }
    void record(Mixer& mixer, double seconds);  // lets the mixer play on for that time

private:
    void append(const std::vector<std::int16_t>& samples);

    std::fstream _file;
    double _dueSamples = 0;  // less than one: record() writes whole samples, and leaves the rest for its next call
};

}  // namespace engine
