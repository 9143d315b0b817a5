#pragma once
#include "engine/io/Files.h"
#include "engine/io/ResourcePack.h"
#include <map>

// How a resource pack is stored on the disk. Only ResourcePack.cpp uses this.
namespace engine {

struct PackManifest {
    struct File {
        std::size_t size = 0;
        std::string sha256;  // of the downloaded file
        bool isZip = false;
        std::vector<std::string> unpacked;  // the files in the zip; empty until they are installed
    };
    std::string version;
    std::string packageUrl;   // from where the files are downloaded
    std::string manifestUrl;  // of the newest manifest
    std::map<std::string, File> files;

    bool hasFileEndingWith(const std::string& pathEnd) const;
};

// Nullopt if the text is no manifest, or names a file outside the pack's folder.
std::optional<PackManifest> readManifest(const std::string& json);

// Has a pack's installed files and, in ".pack/", their manifest and the downloads of an update. When all have arrived,
// they replace the installed files, even if the game is killed meanwhile: at the next start, readInstalledManifest()
// replaces the rest.
class PackFolder {
public:
    explicit PackFolder(std::string path) : _path(std::move(path)) {}

    // Nullopt before the first update. First completes an interrupted installation.
    std::optional<PackManifest> readInstalledManifest() const;
    std::vector<std::string> filesToDownload(const PackManifest& wanted) const;

    void prepareDownloadFolder(const PackManifest& wanted) const;  // call this before any download
    // The next update continues an unfinished download there.
    std::string downloadPath(const std::string& name, const PackManifest::File& file) const;
    // Compares a downloaded file with its hash, and prepares it for install(). Returns FileUpdated, UnpackingFailed or
    // Failed. Callable from any thread.
    ResourcePack::Event checkAndUnpack(const std::string& name, const PackManifest::File& file) const;
    // Call this when filesToDownload() is empty. If a file cannot be replaced, returns false and removes the whole
    // pack, so that the next update downloads it again.
    bool install(const PackManifest& wanted) const;

private:
    PackManifest withZipContents(PackManifest manifest) const;
    bool replaceInstalledFiles() const;
    bool isInstalled(const std::string& name, const PackManifest::File& file, const PackManifest& lastUpdate) const;
    void removeFilesExcept(const PackManifest& wanted) const;
    bool installDownloadedFiles(const PackManifest& wanted) const;
    bool installDownloadedFile(const std::string& from, const std::string& to) const;
    // Where a checked download stays until install().
    std::string readyFilePath(const std::string& name, const PackManifest::File& file) const;
    bool isReadyToInstall(const std::string& name, const PackManifest::File& file) const;

    std::string _path;
};

}  // namespace engine
