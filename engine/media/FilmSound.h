#pragma once
#include "engine/media/SoundStream.h"

namespace engine {

// The sound track of a Film. The whole track is decoded when the film starts. But the sound device always gets only the
// next quarter of a second: so the sound stays in sync with the pictures, and stops when they stop.
class FilmSound {
public:
    // Opens the sound track of a film file. Returns null if the film has no sound track, or there is no sound output.
    static std::unique_ptr<FilmSound> open(const std::string& path);
    FilmSound() = default;  // only for open(), whose std::make_unique() needs a public constructor
    FilmSound(const FilmSound&) = delete;
    ~FilmSound();

    void syncTo(double filmTime);  // called in each frame: plays the sound of that time
    void silence();                // stops the sound until syncTo() is called again

private:
    unsigned _device = 0;
    std::vector<SoundStream::Sample> _samples;
    std::size_t _queueEnd = 0;  // the index in _samples of the next sample to add to the device's queue
};

}  // namespace engine
