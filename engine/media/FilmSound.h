#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// The sound that goes with a film's pictures. Decoded in one go when the film starts, and handed to the device only a
// moment ahead of them, so it stays with them and falls silent when they stand.
class FilmSound {
public:
    // Null when the film is silent, or nobody would hear it.
    static std::unique_ptr<FilmSound> open(const std::string& path);
    FilmSound() = default;
    FilmSound(const FilmSound&) = delete;
    ~FilmSound();

    void playAt(double time);  // called each frame with the film's time
    void silence();

private:
    bool decode(const std::string& path);

    unsigned _device = 0;
    std::vector<std::uint8_t> _samples;
    std::size_t _handedOver = 0;  // where in the samples the device's own store ends
};

}  // namespace engine
