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
    FilmWriter(const std::string& path, Size size, int picturesPerSecond);
    ~FilmWriter();
    bool addPicture(const std::vector<std::uint8_t>& pixels);  // RGBA from the top left
    bool finish();  // completes the file; false if that, or any of the pictures, has failed

private:
    struct Work;
    std::unique_ptr<Work> _work;
};

}  // namespace engine
