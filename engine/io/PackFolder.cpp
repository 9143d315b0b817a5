#include "engine/io/PackFolder.h"
#include "engine/io/Json.h"
#include "engine/io/Zip.h"
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <openssl/evp.h>
#include <set>

namespace engine {

namespace fs = std::filesystem;

namespace {

constexpr char installedManifest[] = ".pack/manifest";
constexpr char nextManifest[] = ".pack/next";       // of the new version, while it is being installed
constexpr char downloadFolder[] = ".pack/loaded/";  // of an update, until it is installed
constexpr char hexDigits[] = "0123456789abcdef";

bool isSafePath(const std::string& name) { return staysInside(name) && *fs::path(name).begin() != ".pack"; }

template <class Content> std::string sha256(const Content& bytes) {
    unsigned char digest[32];
    EVP_Digest(bytes.data(), bytes.size(), digest, nullptr, EVP_sha256(), nullptr);
    std::string text;
    for (unsigned char byte : digest) text += {hexDigits[byte >> 4], hexDigits[byte & 15]};
    return text;
}

std::string toJson(const PackManifest& manifest) {
    using picojson::array, picojson::object, picojson::value;
    object files;
    for (auto& [name, file] : manifest.files) {
        const array unpacked(file.unpacked.begin(), file.unpacked.end());
        files[name] = value(object{{"size", value(static_cast<double>(file.size))},
                                   {"sha256", value(file.sha256)},
                                   {"zip", value(file.isZip)},
                                   {"unpacked", value(unpacked)}});
    }
    const object root{{"version", value(manifest.version)},
                      {"package", value(manifest.packageUrl)},
                      {"manifest", value(manifest.manifestUrl)},
                      {"files", value(files)}};
    return value(root).serialize();
}

std::optional<PackManifest> readManifestFile(const std::string& path) {
    std::optional<Bytes> bytes = readPlainFile(path);
    if (!bytes) return {};
    return readManifest({bytes->begin(), bytes->end()});
}

std::vector<std::string> installedNames(const std::string& name, const PackManifest::File& file) {
    return file.isZip ? file.unpacked : std::vector{name};
}

std::vector<std::string> allInstalledNames(const PackManifest& manifest) {
    std::vector<std::string> all;
    for (auto& [name, file] : manifest.files)
        for (auto& installedName : installedNames(name, file)) all.push_back(installedName);
    return all;
}

// The paths are relative to `folder`.
void listFiles(const std::string& folder, const std::string& subfolder, std::vector<std::string>& paths) {
    for (auto& file : filesIn(folder + subfolder)) paths.push_back(subfolder + file);
    for (auto& inner : foldersIn(folder + subfolder)) listFiles(folder, subfolder + inner + "/", paths);
}

// These remain if the game was killed while it wrote the next manifest.
void removeUnfinishedManifests(const std::string& folder) {
    for (auto& name : filesIn(folder))
        if (name.starts_with("next.")) removeFile(folder + "/" + name);
}

bool writeEntry(const ZipEntry& entry, const std::string& folder) {
    if (!isSafePath(entry.name)) return false;
    const std::string path = folder + entry.name;
    makeFolder(fs::path(path).parent_path());
    // Not writeFile(), which would wait for the disk: a zip may have thousands of files.
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(entry.bytes.data()), std::ssize(entry.bytes));
    file.close();
    return file.good();
}

bool writeEntries(const std::vector<ZipEntry>& entries, const std::string& folder) {
    if (!makeFolder(folder)) return false;
    for (const ZipEntry& entry : entries)
        if (!writeEntry(entry, folder)) return false;
    return syncFolder(folder);
}

// Uses a temporary folder, so that `folder` only exists if it is complete.
bool unpack(const Bytes& zip, const std::string& folder) {
    const std::string temporary = folder + ".part/";
    removeFolder(temporary);  // from a game that was killed while it unpacked
    const std::optional<std::vector<ZipEntry>> entries = readZip(zip);
    const bool isUnpacked = entries && writeEntries(*entries, temporary) && moveFile(temporary, folder);
    if (!isUnpacked) removeFolder(temporary);  // the disk may be full, and a save needs the space
    return isUnpacked;
}

// Reads what a manifest says of one file. If something is missing, get() throws, and the manifest counts as damaged.
PackManifest::File readFileEntry(const picojson::value& entry) {
    constexpr double maxFileSize = 1 << 30;
    PackManifest::File file;
    file.size = static_cast<std::size_t>(std::clamp(entry.get("size").get<double>(), 0., maxFileSize));
    file.sha256 = entry.get("sha256").get<std::string>();
    file.isZip = entry.contains("zip") && entry.get("zip").get<bool>();
    if (entry.contains("unpacked"))  // the files from a zip; only the manifest of an installed pack lists them
        for (auto& part : entry.get("unpacked").get<picojson::array>())
            file.unpacked.push_back(part.get<std::string>());
    return file;
}

bool isValid(const std::string& name, const PackManifest::File& file) {
    const bool isHash = file.sha256.size() == 64 && file.sha256.find_first_not_of(hexDigits) == std::string::npos;
    return isHash && isSafePath(name) && std::ranges::all_of(file.unpacked, isSafePath);
}

}  // namespace

bool PackManifest::hasFileEndingWith(const std::string& pathEnd) const {
    for (auto& [name, file] : files)
        for (const std::string& installed : installedNames(name, file))
            if (installed.ends_with(pathEnd)) return true;
    return false;
}

std::optional<PackManifest> readManifest(const std::string& json) {
    constexpr std::size_t maxLength = 8 << 20;  // the text may come from a server
    if (json.size() > maxLength) return {};
    const picojson::value root = parseJson(json);
    if (!root.is<picojson::object>()) return {};
    PackManifest manifest;
    try {
        manifest.version = root.get("version").get<std::string>();
        manifest.packageUrl = root.get("package").get<std::string>();
        manifest.manifestUrl = root.get("manifest").get<std::string>();
        for (auto& [name, entry] : root.get("files").get<picojson::object>()) {
            const PackManifest::File file = readFileEntry(entry);
            if (!isValid(name, file)) return {};  // such as a path that leads out of the pack's folder
            manifest.files[name] = file;
        }
    } catch (const std::runtime_error&) { return {}; }  // a field is missing or has the wrong type
    return manifest;
}

// Differs for each version of the file. An extension follows while the file is downloaded (".begun") or unpacked
// (".part").
static std::string readyFileName(const std::string& name, const PackManifest::File& file) {
    return sha256(name + file.sha256);
}

std::string PackFolder::readyFilePath(const std::string& name, const PackManifest::File& file) const {
    return _path + downloadFolder + readyFileName(name, file);
}

bool PackFolder::isReadyToInstall(const std::string& name, const PackManifest::File& file) const {
    return file.isZip ? folderExists(readyFilePath(name, file)) : fileExists(readyFilePath(name, file));
}

std::optional<PackManifest> PackFolder::readInstalledManifest() const {
    const bool wasInterrupted = fileExists(_path + nextManifest);
    if (wasInterrupted) replaceInstalledFiles();
    return readManifestFile(_path + installedManifest);
}

// A zip only counts as installed while all its unpacked files exist.
bool PackFolder::isInstalled(const std::string& name, const PackManifest::File& file,
                             const PackManifest& lastUpdate) const {
    auto entry = lastUpdate.files.find(name);
    if (entry == lastUpdate.files.end()) return false;
    const PackManifest::File& installedFile = entry->second;
    const bool isSameVersion = installedFile.sha256 == file.sha256 && installedFile.isZip == file.isZip;
    if (!isSameVersion) return false;
    return std::ranges::all_of(installedNames(name, installedFile),
                               [this](const std::string& part) { return fileExists(_path + part); });
}

std::vector<std::string> PackFolder::filesToDownload(const PackManifest& wanted) const {
    const PackManifest installed = readInstalledManifest().value_or(PackManifest());
    std::vector<std::string> names;
    for (auto& [name, file] : wanted.files)
        if (!isReadyToInstall(name, file) && !isInstalled(name, file, installed)) names.push_back(name);
    return names;
}

// The folder may still have files from an update that was not finished. Those that belong to the wanted version of the
// pack stay, and need not be downloaded again. All others are removed.
void PackFolder::prepareDownloadFolder(const PackManifest& wanted) const {
    const std::string folder = _path + downloadFolder;
    makeFolder(folder);
    // In this folder, a file is named by a hash, which differs for each of its versions. An unpacked zip is a folder
    // with such a name.
    std::set<std::string> readyFileNames;
    for (auto& [name, file] : wanted.files) readyFileNames.insert(readyFileName(name, file));
    auto isWanted = [&](const std::string& entry) {
        const std::string hash = entry.substr(0, entry.find('.'));  // an unfinished file also has an extension
        return readyFileNames.contains(hash);
    };
    for (auto& file : filesIn(folder))
        if (!isWanted(file)) removeFile(folder + file);
    for (auto& unpackedZip : foldersIn(folder))
        if (!isWanted(unpackedZip)) removeFolder(folder + unpackedZip);
}

std::string PackFolder::downloadPath(const std::string& name, const PackManifest::File& file) const {
    return readyFilePath(name, file) + ".begun";
}

ResourcePack::Event PackFolder::checkAndUnpack(const std::string& name, const PackManifest::File& file) const {
    using Event = ResourcePack::Event;
    // An intact file moves to readyPath, where it waits for the end of the update. A zip is unpacked there.
    const std::string downloaded = downloadPath(name, file), readyPath = readyFilePath(name, file);
    const Bytes bytes = readPlainFile(downloaded).value_or(Bytes());
    const bool isIntact = bytes.size() == file.size && sha256(bytes) == file.sha256;
    if (!isIntact) {
        removeFile(downloaded);  // else the next download would append to it
        return Event::Failed;
    }
    if (file.isZip && !unpack(bytes, readyPath)) return Event::UnpackingFailed;
    if (!file.isZip && !writeFile(readyPath, bytes)) return Event::Failed;
    removeFile(downloaded);
    return Event::FileUpdated;
}

// Adds the names of the files in each zip to the manifest: a later update needs them to remove these files.
PackManifest PackFolder::withZipContents(PackManifest manifest) const {
    PackManifest installed = readInstalledManifest().value_or(PackManifest());
    for (auto& [name, file] : manifest.files) {
        if (!file.isZip) continue;
        file.unpacked.clear();
        if (isReadyToInstall(name, file))  // this update has downloaded the zip, and unpacked it into a folder
            listFiles(readyFilePath(name, file) + "/", /*subfolder=*/"", file.unpacked);
        else  // the zip has not changed, and was unpacked by an earlier update
            file.unpacked = installed.files[name].unpacked;
    }
    return manifest;
}

// The files of an update have been downloaded, and now take the place of the old ones.
bool PackFolder::install(const PackManifest& wanted) const {
    const PackManifest next = withZipContents(wanted);   // also names the files in each zip
    const std::string manifestFolder = _path + ".pack";  // for installedManifest and nextManifest
    removeUnfinishedManifests(manifestFolder);
    // The new manifest lies beside the old one until all files are in their places, and then replaces it. If the game
    // is killed before, it finds the new manifest at its next start, and replaces the remaining files.
    const bool isWritten = makeFolder(manifestFolder) && writeFile(_path + nextManifest, toJson(next));
    return isWritten && replaceInstalledFiles();
}

// Called when all new files have been downloaded: they now take the place of the old ones. If the game is killed
// meanwhile, its next start calls this again, for the remaining files.
bool PackFolder::replaceInstalledFiles() const {
    const std::optional<PackManifest> next = readManifestFile(_path + nextManifest);
    if (!next) {  // it is damaged, so the installed files stay
        removeFile(_path + nextManifest);
        return false;
    }
    removeFilesExcept(*next);
    const bool isInstalled = installDownloadedFiles(*next) && moveFile(_path + nextManifest, _path + installedManifest);
    if (!isInstalled) {
        removeFolder(_path);  // some files may be missing, so the next update has to begin anew
        return false;
    }
    removeFolder(_path + downloadFolder);
    return true;
}

// Moves the new files to their places in the pack. Unchanged files were not downloaded: installDownloadedFile() only
// checks that they are there.
bool PackFolder::installDownloadedFiles(const PackManifest& wanted) const {
    for (auto& [name, file] : wanted.files) {
        const std::string readyPath = readyFilePath(name, file);
        if (file.isZip) {  // was unpacked into the folder `readyPath`
            for (auto& part : file.unpacked)
                if (!installDownloadedFile(readyPath + "/" + part, _path + part)) return false;
        } else if (!installDownloadedFile(readyPath, _path + name)) {
            return false;
        }
    }
    return true;
}

// Only removes what an earlier update has installed: the new downloads are in the same folder.
void PackFolder::removeFilesExcept(const PackManifest& wanted) const {
    const std::optional<PackManifest> installed = readManifestFile(_path + installedManifest);
    if (!installed) return;
    const std::vector<std::string> names = allInstalledNames(wanted);  // with the files in its zips
    const std::set<std::string> wantedNames(names.begin(), names.end());
    for (auto& name : allInstalledNames(*installed))
        if (!wantedNames.contains(name)) removeFile(_path + name);
}

bool PackFolder::installDownloadedFile(const std::string& from, const std::string& to) const {
    if (folderExists(to)) removeFolder(to);  // an older version of the pack had a folder of that name
    const bool isDownloaded = fileExists(from);
    // A file without a download is in place already: it has not changed, or an interrupted installation has moved it.
    if (!isDownloaded) return fileExists(to);
    makeFolder(fs::path(to).parent_path());
    std::error_code failure;
    fs::rename(from, to, failure);  // not moveFile(), which would wait for the disk
    return !failure;
}

}  // namespace engine
