#pragma once
#include "engine/media/Mixer.h"
#include <fstream>

namespace engine {

// Records what a Mixer plays, as a WAV file with four channels: the music on the left and on the right, and the effects
// on the left and on the right. So a test can check the music and the effects separately.
class SoundRecording {
public:
    void start(const std::string& file);  // appends to an existing file
    bool isRunning() const { return _file.is_open(); }
    // Lets the mixer play for that many seconds of game time, and appends the sound to the file. Does nothing before
    // start().
    void record(Mixer& mixer, double seconds);

private:
    void append(const std::vector<std::int16_t>& samples);

    std::fstream _file;
    double _dueSamples = 0;  // a fraction of a sample that was too short to record: the next call of record() adds it
};

}  // namespace engine
