#pragma once
#include "engine/media/SoundStream.h"

namespace engine {

// The sound track of a Film. The whole track is decoded when the film starts. But the sound device always gets only the
// next quarter of a second: so the sound stays in sync with the pictures, and stops when they stop.
class FilmSound {
public:
    // Returns null if the film has no sound track, or if nobody would hear it, as there is no sound device or no
    // window.
    static std::unique_ptr<FilmSound> open(const std::string& path);
    FilmSound() = default;  // only for open(), whose std::make_unique() needs a public constructor
    FilmSound(const FilmSound&) = delete;
    ~FilmSound();

    void syncTo(double filmTime);  // call this in each frame
    void silence();                // until syncTo() is called again

private:
    unsigned _device = 0;
    std::vector<SoundStream::Sample> _samples;
    std::size_t _queueEnd = 0;  // the index in _samples of the next sample for the device's queue
};

}  // namespace engine
