#pragma once
#include "engine/io/Files.h"
#include "engine/io/ResourcePack.h"
#include <map>

// What a resource pack keeps on the disk, for ResourcePack.cpp alone.
namespace engine {

struct PackManifest {
    struct File {
        std::size_t size = 0;
        std::string sha256;                 // of the file as it is downloaded
        bool zip = false;                   // to be unpacked into the pack's folder
        std::vector<std::string> unpacked;  // what it held, once it is
    };
    std::string version, package, manifest;  // the addresses of the files and of the newest manifest
    std::map<std::string, File> files;
};

// Nothing when the text is no manifest, or names a file that would lie outside the pack's folder.
std::optional<PackManifest> readManifest(const std::string& json);

// The folder of a pack: its files, and in ".pack/" the manifest of what stands and what an update has downloaded so
// far. An update waits there until it is whole and then replaces what stands; cut short, it is finished later.
class PackFolder {
public:
    explicit PackFolder(std::string path) : _path(std::move(path)) {}

    // Of what stands; nothing before the first update.
    std::optional<PackManifest> manifest() const;
    // The files that an update still has to download.
    std::vector<std::string> missing(const PackManifest& wanted) const;

    // Checks, unpacks and puts aside a downloaded file: FileUpdated, UnpackingFailed or Failed. From any thread.
    ResourcePack::Event putAside(const std::string& name, const PackManifest::File& file, const Bytes& bytes) const;
    // To be called when nothing is missing. When that fails for good, the folder begins anew.
    bool replace(PackManifest wanted) const;

private:
    bool finishReplacing() const;
    std::string aside(const std::string& name, const PackManifest::File& file) const;
    bool isAside(const std::string& name, const PackManifest::File& file) const;

    std::string _path;
};

}  // namespace engine
