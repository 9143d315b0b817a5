#pragma once
#include "engine/media/Mixer.h"
#include <fstream>

namespace engine {

// Records what a Mixer plays, as a WAV file with four channels: the music on the left and on the right, and the effects
// on the left and on the right. So a test can check the music and the effects separately.
class SoundRecording {
public:
    void start(const std::string& file);                // creates the file, or appends to it if it exists
    bool isRunning() const { return _file.is_open(); }  // whether start() was called
    void record(Mixer& mixer, double seconds);  // lets the mixer play for that time, and appends the sound to the file

private:
    void append(const std::vector<std::int16_t>& samples);

    std::fstream _file;
    double _dueSamples = 0;  // a fraction of a sample that was too short to record: the next call of record() adds it
};

}  // namespace engine
