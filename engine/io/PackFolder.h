#pragma once
#include "engine/io/Files.h"
#include "engine/io/ResourcePack.h"
#include <map>

// How a resource pack is stored on the disk. Only ResourcePack.cpp uses this.
namespace engine {

// The list of the files that belong to a resource pack.
struct PackManifest {
    struct File {
        std::size_t size = 0;
        std::string sha256;                 // the hash of the file as it is downloaded
        bool isZip = false;                 // whether the file is a zip archive, which has to be unpacked
        std::vector<std::string> unpacked;  // the paths of the files in the zip; empty until they are installed
    };
    std::string version;
    std::string packageUrl;             // the URL of the folder from which the files are downloaded
    std::string manifestUrl;            // the URL at which the server always has the newest manifest
    std::map<std::string, File> files;  // the files of the pack by their names

    bool hasFileEndingWith(const std::string& pathEnd) const;  // whether the path of any file ends in `pathEnd`
};

// Returns nullopt when the text is not a manifest, or names a file outside the pack's folder.
std::optional<PackManifest> readManifest(const std::string& json);

// The folder of a pack. It has the installed files and, in ".pack/", their manifest and what an update has downloaded.
// When all downloads have arrived, they replace the installed files. If the game is killed during that, the next call
// of readInstalledManifest() replaces the rest.
class PackFolder {
public:
    explicit PackFolder(std::string path) : _path(std::move(path)) {}

    // Returns the list of the installed files; nullopt before the first update. If the game was killed during an
    // installation, first completes the installation.
    std::optional<PackManifest> readInstalledManifest() const;
    std::vector<std::string> filesToDownload(const PackManifest& wanted) const;  // returns the names of missing files

    // Called before an update downloads anything. Keeps what was already downloaded for the wanted version.
    void prepareDownloadFolder(const PackManifest& wanted) const;  // creates the folder, and removes old downloads
    // Returns where to store a file while it is downloaded. An unfinished download stays there, and the next update
    // continues it.
    std::string downloadPath(const std::string& name, const PackManifest::File& file) const;
    // Compares a downloaded file with its hash, unpacks it if it is a zip, and keeps it for install(). Returns
    // FileUpdated, UnpackingFailed or Failed. Callable from any thread.
    ResourcePack::Event checkAndUnpack(const std::string& name, const PackManifest::File& file) const;
    // Replaces the installed files by the downloaded ones, and returns false if that fails. Call this when
    // filesToDownload() is empty. If a file cannot be replaced, also removes the whole pack, so that the next update
    // downloads it again.
    bool install(const PackManifest& wanted) const;

private:
    PackManifest withZipContents(PackManifest manifest) const;  // adds the names of the files in each zip
    // Replaces the installed files by the downloaded ones, and removes those that the new version lacks. Returns false
    // if that fails.
    bool replaceInstalledFiles() const;
    // Whether the last update has already installed this version of the file.
    bool isInstalled(const std::string& name, const PackManifest::File& file, const PackManifest& lastUpdate) const;
    void removeFilesExcept(const PackManifest& wanted) const;  // removes the installed files that `wanted` lacks
    // Moves all downloaded files to their paths in the pack's folder. Returns false if a file of the pack is still
    // missing there.
    bool installDownloadedFiles(const PackManifest& wanted) const;
    // Moves a downloaded file from `from` to `to`. If there is no download, the file at `to` stays. Returns false if
    // there is no such file either, or the move fails.
    bool installDownloadedFile(const std::string& from, const std::string& to) const;
    // Returns where a file that was downloaded and checked is kept until install().
    std::string readyFilePath(const std::string& name, const PackManifest::File& file) const;
    // Whether the file was downloaded and checked, and is kept for install().
    bool isReadyToInstall(const std::string& name, const PackManifest::File& file) const;

    std::string _path;
};

}  // namespace engine
