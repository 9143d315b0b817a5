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
constexpr char nextManifest[] = ".pack/next";  // exists while the files are being replaced
constexpr char stagingFolder[] = ".pack/loaded/";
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
    picojson::object files;
    for (auto& [name, file] : manifest.files) {
        picojson::array unpacked(file.unpacked.begin(), file.unpacked.end());
        files[name] = picojson::value(picojson::object{{"size", picojson::value(static_cast<double>(file.size))},
                                                       {"sha256", picojson::value(file.sha256)},
                                                       {"zip", picojson::value(file.zip)},
                                                       {"unpacked", picojson::value(unpacked)}});
    }
    return picojson::value(picojson::object{{"version", picojson::value(manifest.version)},
                                            {"package", picojson::value(manifest.package)},
                                            {"manifest", picojson::value(manifest.manifest)},
                                            {"files", picojson::value(files)}})
        .serialize();
}

std::optional<PackManifest> readManifestFile(const std::string& path) {
    std::optional<Bytes> bytes = readPlainFile(path);
    if (!bytes) return {};
    return readManifest({bytes->begin(), bytes->end()});
}

// The files in the pack's folder that belong to a manifest's entry: the file itself, or those that were in the zip.
std::vector<std::string> installedNames(const std::string& name, const PackManifest::File& file) {
    return file.zip ? file.unpacked : std::vector{name};
}

// Adds the names of all files below `folder` + `subfolder`, from `folder` on.
void listFilesBelow(const std::string& folder, const std::string& subfolder, std::vector<std::string>& names) {
    for (auto& file : filesIn(folder + subfolder)) names.push_back(subfolder + file);
    for (auto& inner : foldersIn(folder + subfolder)) listFilesBelow(folder, subfolder + inner + "/", names);
}

// Does not use writeFile(), which would wait for the disk after each file: there may be thousands.
bool writeEntry(const ZipEntry& entry, const std::string& folder) {
    if (!isSafePath(entry.name)) return false;
    const std::string path = folder + entry.name;
    makeFolder(fs::path(path).parent_path());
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

// The folder appears only when it is complete.
bool unpack(const Bytes& zip, const std::string& folder) {
    const std::string temporary = folder + ".part/";
    removeFolder(temporary);  // left over if the game was killed while it unpacked
    const std::optional<std::vector<ZipEntry>> entries = readZip(zip);
    const bool isUnpacked = entries && writeEntries(*entries, temporary) && moveFile(temporary, folder);
    if (!isUnpacked) removeFolder(temporary);  // if the disk is full, this makes room for a save
    return isUnpacked;
}

}  // namespace

bool PackManifest::holds(const std::string& wanted) const {
    for (auto& [name, file] : files)
        for (const std::string& installed : installedNames(name, file))
            if (installed.ends_with(wanted)) return true;
    return false;
}

std::optional<PackManifest> readManifest(const std::string& json) {
    constexpr std::size_t maxLength = 8 << 20;
    constexpr double maxFileSize = 1 << 30;
    if (json.size() > maxLength) return {};
    picojson::value root = parseJson(json);
    if (!root.is<picojson::object>()) return {};
    PackManifest manifest;
    try {  // a missing or mistyped field throws
        manifest.version = root.get("version").get<std::string>();
        manifest.package = root.get("package").get<std::string>();
        manifest.manifest = root.get("manifest").get<std::string>();
        for (auto& [name, entry] : root.get("files").get<picojson::object>()) {
            PackManifest::File& file = manifest.files[name];
            const double size = entry.get("size").get<double>();
            file.size = static_cast<std::size_t>(std::clamp(size, 0., maxFileSize));
            file.sha256 = entry.get("sha256").get<std::string>();
            file.zip = entry.contains("zip") && entry.get("zip").get<bool>();
            if (entry.contains("unpacked"))
                for (auto& part : entry.get("unpacked").get<picojson::array>())
                    file.unpacked.push_back(part.get<std::string>());
            const bool isHash =
                file.sha256.size() == 64 && file.sha256.find_first_not_of(hexDigits) == std::string::npos;
            if (!isHash || !isSafePath(name) || !std::ranges::all_of(file.unpacked, isSafePath)) return {};
        }
    } catch (const std::runtime_error&) { return {}; }
    return manifest;
}

// Where a verified file waits for replace(). The path contains the file's hash: what is there belongs to this version
// of the file.
std::string PackFolder::stagedPath(const std::string& name, const PackManifest::File& file) const {
    return _path + stagingFolder + sha256(name + file.sha256);
}

bool PackFolder::isStaged(const std::string& name, const PackManifest::File& file) const {
    return file.zip ? folderExists(stagedPath(name, file)) : fileExists(stagedPath(name, file));
}

std::optional<PackManifest> PackFolder::manifest() const {
    if (fileExists(_path + nextManifest)) finishReplacing();
    return readManifestFile(_path + installedManifest);
}

// Whether the same version of the file was installed, and all of it is still there.
bool PackFolder::isInstalled(const std::string& name, const PackManifest::File& file,
                             const PackManifest& installed) const {
    auto entry = installed.files.find(name);
    if (entry == installed.files.end()) return false;
    const PackManifest::File& installedFile = entry->second;
    if (installedFile.sha256 != file.sha256 || installedFile.zip != file.zip) return false;
    return std::ranges::all_of(installedNames(name, installedFile),
                               [this](const std::string& part) { return fileExists(_path + part); });
}

std::vector<std::string> PackFolder::missing(const PackManifest& wanted) const {
    const PackManifest installed = manifest().value_or(PackManifest());
    std::vector<std::string> names;
    for (auto& [name, file] : wanted.files)
        if (!isStaged(name, file) && !isInstalled(name, file, installed)) names.push_back(name);
    return names;
}

void PackFolder::prepareDownloadFolder(const PackManifest& wanted) const {
    const std::string folder = _path + stagingFolder;
    makeFolder(folder);
    std::set<std::string> wantedNames;
    for (auto& [name, file] : wanted.files) wantedNames.insert(fs::path(stagedPath(name, file)).filename());
    auto isWanted = [&](const std::string& name) {
        const std::string withoutExtension = name.substr(0, name.find('.'));  // unfinished downloads have one
        return wantedNames.contains(withoutExtension);
    };
    for (const auto& names : {filesIn(folder), foldersIn(folder)})  // an unpacked zip is a folder
        for (auto& name : names)
            if (!isWanted(name)) removeFolder(folder + name);
}

std::string PackFolder::downloadPath(const std::string& name, const PackManifest::File& file) const {
    return stagedPath(name, file) + ".begun";
}

ResourcePack::Event PackFolder::stage(const std::string& name, const PackManifest::File& file) const {
    using Event = ResourcePack::Event;
    const std::string downloaded = downloadPath(name, file), staged = stagedPath(name, file);
    const Bytes bytes = readPlainFile(downloaded).value_or(Bytes());
    const bool isRight = bytes.size() == file.size && sha256(bytes) == file.sha256;
    if (!isRight) {
        removeFile(downloaded);  // else the next download would continue it
        return Event::Failed;
    }
    if (file.zip && !unpack(bytes, staged)) return Event::UnpackingFailed;
    if (!file.zip && !writeFile(staged, bytes)) return Event::Failed;
    removeFile(downloaded);
    return Event::FileUpdated;
}

bool PackFolder::replace(PackManifest wanted) const {
    PackManifest installed = manifest().value_or(PackManifest());
    for (auto& [name, file] : wanted.files) {
        if (!file.zip) continue;
        file.unpacked.clear();
        if (isStaged(name, file))
            listFilesBelow(stagedPath(name, file) + "/", "", file.unpacked);
        else
            file.unpacked = installed.files[name].unpacked;
    }
    // Remove temporary files that a killed process left while writing the next manifest.
    for (auto& name : filesIn(_path + ".pack"))
        if (name.starts_with("next.")) removeFile(_path + ".pack/" + name);
    // From here on, an interrupted replacement is finished by manifest().
    if (!makeFolder(_path + ".pack") || !writeFile(_path + nextManifest, toJson(wanted))) return false;
    return finishReplacing();
}

// Replaces the installed files by those of the next manifest. If it is interrupted, it can simply run again: what was
// done before stays as it is.
bool PackFolder::finishReplacing() const {
    std::optional<PackManifest> wanted = readManifestFile(_path + nextManifest);
    if (!wanted) {
        removeFile(_path + nextManifest);
        return false;
    }
    removeFilesExcept(*wanted);
    bool isComplete = true;
    for (auto& [name, file] : wanted->files)
        for (auto& part : installedNames(name, file)) {
            const std::string staged = stagedPath(name, file) + (file.zip ? "/" + part : "");
            if (!moveStagedFile(staged, _path + part)) isComplete = false;
        }
    if (isComplete && moveFile(_path + nextManifest, _path + installedManifest))
        return removeFolder(_path + stagingFolder);
    removeFolder(_path);  // the next update downloads everything again
    return false;
}

void PackFolder::removeFilesExcept(const PackManifest& wanted) const {
    const std::optional<PackManifest> installed = readManifestFile(_path + installedManifest);
    if (!installed) return;
    std::set<std::string> wantedNames;
    for (auto& [name, file] : wanted.files)
        for (auto& part : installedNames(name, file)) wantedNames.insert(part);
    for (auto& [name, file] : installed->files)
        for (auto& part : installedNames(name, file))
            if (!wantedNames.contains(part)) removeFile(_path + part);
}

// Returns whether the file is then at `to`. It may have been there before, if it has not changed.
bool PackFolder::moveStagedFile(const std::string& from, const std::string& to) const {
    if (folderExists(to)) removeFolder(to);  // an older version had a folder of that name
    if (fileExists(from)) {
        makeFolder(fs::path(to).parent_path());
        std::error_code error;        // seen below: the file is missing then
        fs::rename(from, to, error);  // moveFile() would wait for the disk after each file
    }
    return fileExists(to);
}

}  // namespace engine
