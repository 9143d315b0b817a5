#pragma once
#include "engine/io/Files.h"

namespace engine {

// One file of a zip archive.
struct ZipEntry {
    std::string name;  // a relative path that cannot leave the target folder
    Bytes bytes;
};

// Unpacks an archive in memory, keeping the order of its files. Returns nullopt when it is damaged, has a path that
// leaves the target folder, or unpacks to more than `limit` bytes or 20,000 files.
std::optional<std::vector<ZipEntry>> readZip(std::span<const std::uint8_t> archive, std::size_t limit = 256u << 20);
// The contents of the archive's first file alone, whatever its name; nullopt when it is damaged.
std::optional<Bytes> readFirstFile(std::span<const std::uint8_t> archive, std::size_t limit = 256u << 20);
Bytes writeZip(const std::vector<ZipEntry>& entries);

}  // namespace engine
