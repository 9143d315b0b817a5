#pragma once
#include "engine/base/Geometry.h"
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// The film has no sound.
class FilmWriter {
public:
    FilmWriter(const std::string& path, Size size, int picturesPerSecond);
    ~FilmWriter();
    // RGBA, from the top left.
    bool addPicture(const std::vector<std::uint8_t>& pixels);  // false if that fails: then all later pictures fail, too
    bool finish();                                             // false if this or any addPicture() has failed

private:
    struct Work;
    std::unique_ptr<Work> _work;
};

}  // namespace engine
