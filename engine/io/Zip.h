#pragma once
#include "engine/io/Files.h"

namespace engine {

struct ZipEntry {
    std::string name;  // a relative path
    Bytes bytes;
};

// The files keep their order. Nullopt if the archive is damaged, has more than `limit` bytes of content or 20,000
// files, or the path of a file would lead out of the target folder.
std::optional<std::vector<ZipEntry>> readZip(std::span<const std::uint8_t> archive, std::size_t limit = 256u << 20);
// The file may have any name. Nullopt if the archive is damaged or empty, or the file has more than `limit` bytes.
std::optional<Bytes> readFirstFile(std::span<const std::uint8_t> archive, std::size_t limit = 256u << 20);
Bytes writeZip(const std::vector<ZipEntry>& entries);  // empty without entries

}  // namespace engine
