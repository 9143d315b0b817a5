#pragma once
#include "engine/base/Geometry.h"
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// Encodes a silent film, one picture at a time.
class FilmWriter {
public:
    FilmWriter(const std::string& path, Size size, int picturesPerSecond);  // creates the file
    ~FilmWriter();
    // The picture's RGBA pixels begin at the top left.
    bool addPicture(const std::vector<std::uint8_t>& pixels);  // appends a picture; returns false if that fails
    bool finish();  // completes the file; returns false if this or any addPicture() has failed

private:
    struct Work;
    std::unique_ptr<Work> _work;
};

}  // namespace engine
