#pragma once
#include "engine/media/SoundStream.h"

namespace engine {

// The whole sound track of a Film is decoded when it starts. But the device gets only a quarter of a second at a time,
// so that the sound stays in sync with the pictures, and stops when they stop.
class FilmSound {
public:
    // Null if the film has no sound track, or nobody would hear it, without a sound device or a window.
    static std::unique_ptr<FilmSound> open(const std::string& path);
    FilmSound() = default;  // for open(): std::make_unique() needs a public constructor
    FilmSound(const FilmSound&) = delete;
    ~FilmSound();

    void syncTo(double filmTime);  // call this in each frame
    void silence();                // until syncTo() is called again

private:
    unsigned _device = 0;
    std::vector<SoundStream::Sample> _samples;
    std::size_t _queueEnd = 0;  // in _samples: the next one for the device's queue
};

}  // namespace engine
