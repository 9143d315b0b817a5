#pragma once
#include "engine/media/Mixer.h"
#include <fstream>

namespace engine {

// Records a Mixer to a WAV file of four channels: left and right of the music, then of the effects. A media player
// mixes them, and a test can tell them apart.
class SoundRecording {
public:
    void start(const std::string& file);  // goes on at the end of an existing file
    bool isRunning() const { return _file.is_open(); }
    void run(Mixer& mixer, double seconds);

private:
    std::fstream _file;
    double _owed = 0;  // the fraction of a sample that is left over from the last frame
};

}  // namespace engine
