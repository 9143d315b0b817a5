#pragma once
#include "engine/io/Files.h"
#include "engine/io/ResourcePack.h"
#include <map>

// How a resource pack is stored on the disk. Only ResourcePack.cpp uses this.
namespace engine {

struct PackManifest {
    struct File {
        std::size_t size = 0;
        std::string sha256;  // of the file as it is downloaded
        bool isZip = false;
        std::vector<std::string> unpacked;  // the paths of the files in the zip; empty until they are installed
    };
    std::string version;
    std::string packageUrl;             // the folder from which the files are downloaded
    std::string manifestUrl;            // always has the newest manifest
    std::map<std::string, File> files;  // by their names

    bool hasFileEndingWith(const std::string& pathEnd) const;
};

// Returns nullopt when the text is not a manifest, or names a file outside the pack's folder.
std::optional<PackManifest> readManifest(const std::string& json);

// The folder of a pack. It has the installed files and, in ".pack/", their manifest and what an update has downloaded.
// When all downloads have arrived, they replace the installed files. If the game is killed during that, the next call
// of readInstalledManifest() replaces the rest.
class PackFolder {
public:
    explicit PackFolder(std::string path) : _path(std::move(path)) {}

    // Returns nullopt before the first update. If the game was killed during an installation, first completes it.
    std::optional<PackManifest> readInstalledManifest() const;
    std::vector<std::string> filesToDownload(const PackManifest& wanted) const;

    // Call this before an update downloads anything. Removes old downloads, but keeps those for the wanted version.
    void prepareDownloadFolder(const PackManifest& wanted) const;
    // An unfinished download stays there, and the next update continues it.
    std::string downloadPath(const std::string& name, const PackManifest::File& file) const;
    // Compares a downloaded file with its hash, unpacks it if it is a zip, and keeps it for install(). Returns
    // FileUpdated, UnpackingFailed or Failed. Callable from any thread.
    ResourcePack::Event checkAndUnpack(const std::string& name, const PackManifest::File& file) const;
    // Replaces the installed files by the downloaded ones. Call this when filesToDownload() is empty. If a file cannot
    // be replaced, returns false and removes the whole pack, so that the next update downloads it again.
    bool install(const PackManifest& wanted) const;

private:
    PackManifest withZipContents(PackManifest manifest) const;
    bool replaceInstalledFiles() const;
    bool isInstalled(const std::string& name, const PackManifest::File& file, const PackManifest& lastUpdate) const;
    void removeFilesExcept(const PackManifest& wanted) const;
    bool installDownloadedFiles(const PackManifest& wanted) const;
    bool installDownloadedFile(const std::string& from, const std::string& to) const;
    // Where a file that was downloaded and checked is kept until install().
    std::string readyFilePath(const std::string& name, const PackManifest::File& file) const;
    bool isReadyToInstall(const std::string& name, const PackManifest::File& file) const;

    std::string _path;
};

}  // namespace engine
