#pragma once
#include "engine/media/SoundStream.h"

namespace engine {

// The sound track of a Film. It is decoded whole when the film starts and queued on the device only a moment ahead of
// the picture, so it stays in sync and falls silent when the picture stops.
class FilmSound {
public:
    // Returns null when the film has no sound track, or there is no sound output.
    static std::unique_ptr<FilmSound> open(const std::string& path);
    FilmSound() = default;
    FilmSound(const FilmSound&) = delete;
    ~FilmSound();

    void playAt(double time);  // called each frame with the film's time
    void silence();

private:
    unsigned _device = 0;
    std::vector<SoundStream::Sample> _samples;
    std::size_t _queued = 0;  // how many of _samples have been queued on the device
};

}  // namespace engine
