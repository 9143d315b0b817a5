#pragma once
#include "engine/io/Files.h"
#include "engine/io/ResourcePack.h"
#include <map>

// How a resource pack is stored on disk. Only ResourcePack.cpp uses this.
namespace engine {

struct PackManifest {
    struct File {
        std::size_t size = 0;
        std::string sha256;                 // of the file as downloaded
        bool zip = false;                   // to be unpacked into the pack's folder
        std::vector<std::string> unpacked;  // the files that came out of the zip, once it is unpacked
    };
    std::string version, package, manifest;  // the last two are the URLs of the files and of the newest manifest
    std::map<std::string, File> files;

    bool holds(const std::string& file) const;
};

// Returns nullopt when the text is not a manifest, or names a file outside the pack's folder.
std::optional<PackManifest> readManifest(const std::string& json);

// The folder of a pack: its files and, in ".pack/", the installed manifest and what an update has downloaded so far.
// The downloads wait there until all have arrived and then replace the installed files; an interrupted replacement is
// finished later.
class PackFolder {
public:
    explicit PackFolder(std::string path) : _path(std::move(path)) {}

    // The installed manifest; nullopt before the first update.
    std::optional<PackManifest> manifest() const;
    // The files that an update still has to download.
    std::vector<std::string> missing(const PackManifest& wanted) const;

    // Removes what was downloaded for another version.
    void prepare(const PackManifest& wanted) const;
    // Where a file is downloaded to. An unfinished download stays there to be continued.
    std::string downloadPath(const std::string& name, const PackManifest::File& file) const;
    // Verifies a downloaded file, unpacks it and keeps it for replace(). Returns FileUpdated, UnpackingFailed or
    // Failed. Callable from any thread.
    ResourcePack::Event stage(const std::string& name, const PackManifest::File& file) const;
    // Installs the downloaded files; call it when missing() is empty. After an unrecoverable failure the folder is
    // reset.
    bool replace(PackManifest wanted) const;

private:
    bool finishReplacing() const;
    std::string stagedPath(const std::string& name, const PackManifest::File& file) const;
    bool isStaged(const std::string& name, const PackManifest::File& file) const;

    std::string _path;
};

}  // namespace engine
