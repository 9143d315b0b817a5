#pragma once
#include "engine/media/SoundStream.h"

namespace engine {

// The sound track of a Film. All of it is decoded when the film starts. The device only gets the
// sound of the next moment, so that it stays in sync with the pictures, and stops when they do.
class FilmSound {
public:
    // Returns null when the film has no sound track, or there is no sound output.
    static std::unique_ptr<FilmSound> open(const std::string& path);
    FilmSound() = default;
    FilmSound(const FilmSound&) = delete;
    ~FilmSound();

    void playAt(double time);  // called in each frame with the film's time: keeps the sound in sync
    void silence();            // stops the sound until playAt() is called again

private:
    unsigned _device = 0;
    std::vector<SoundStream::Sample> _samples;
    std::size_t _queued = 0;  // how many of _samples have been queued on the device
};

}  // namespace engine
