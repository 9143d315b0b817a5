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
        bool zip = false;                   // whether it is unpacked into the pack's folder
        std::vector<std::string> unpacked;  // the names of the unpacked files, in an installed manifest
    };
    std::string version;
    std::string package;                // the URL of the folder with the files
    std::string manifest;               // the URL of the newest manifest
    std::map<std::string, File> files;  // by name

    bool holds(const std::string& file) const;  // whether the path of any file of the pack ends in `file`
};

// Returns nullopt when the text is not a manifest, or names a file outside the pack's folder.
std::optional<PackManifest> readManifest(const std::string& json);

// The folder of a pack: its files and, in ".pack/", the installed manifest and what an update has downloaded so far.
// When all downloads have arrived, they replace the installed files. If the game is killed meanwhile, the next call of
// manifest() finishes the replacement.
class PackFolder {
public:
    explicit PackFolder(std::string path) : _path(std::move(path)) {}

    // The installed manifest; nullopt before the first update.
    std::optional<PackManifest> manifest() const;
    // The files that an update still has to download.
    std::vector<std::string> missing(const PackManifest& wanted) const;

    // Called before an update downloads anything: creates the folder for its downloads, and removes from it what was
    // downloaded for another version.
    void prepareDownloadFolder(const PackManifest& wanted) const;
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
    bool isInstalled(const std::string& name, const PackManifest::File& file, const PackManifest& installed) const;
    void removeFilesExcept(const PackManifest& wanted) const;
    bool moveStagedFile(const std::string& from, const std::string& to) const;
    std::string stagedPath(const std::string& name, const PackManifest::File& file) const;
    bool isStaged(const std::string& name, const PackManifest::File& file) const;

    std::string _path;
};

}  // namespace engine
