#pragma once
#include "engine/io/Files.h"

namespace engine {

struct ZipEntry {
    std::string name;  // stays inside the folder that it is written into
    Bytes bytes;
};

// The files of an archive in memory, in their order; nothing when it is damaged, names a place outside its folder, or
// unpacks to more than `limit` bytes or 20,000 files.
std::optional<std::vector<ZipEntry>> readZip(std::span<const std::uint8_t> archive, std::size_t limit = 256u << 20);
Bytes writeZip(const std::vector<ZipEntry>& entries);

}  // namespace engine
