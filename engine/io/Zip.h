#pragma once
#include "engine/io/Files.h"

namespace engine {

// What an archive from outside may at most hold.
struct ZipLimits {
    std::size_t files = 20'000;
    std::size_t bytes = 512u << 20;  // unpacked, all together
};

struct ZipEntry {
    std::string name;
    Bytes bytes;
};

// The entries of an archive in memory, in their order; nothing when it is damaged or exceeds the limits.
std::optional<std::vector<ZipEntry>> readZip(std::span<const std::uint8_t> archive, ZipLimits limits = {});
// Unpacks into a folder and never beside it; false, with nothing left behind, when anything is wrong.
bool unpackZip(const std::string& archive, const std::string& folder, ZipLimits limits = {});
Bytes writeZip(const std::vector<ZipEntry>& entries);

}  // namespace engine
