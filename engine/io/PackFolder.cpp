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

constexpr char standing[] = ".pack/manifest", next[] = ".pack/next", loaded[] = ".pack/loaded/";
constexpr char hexDigits[] = "0123456789abcdef";

bool mayStand(const std::string& name) { return staysInside(name) && *fs::path(name).begin() != ".pack"; }

template <class Content> std::string sha256(const Content& bytes) {
    unsigned char digest[32];
    EVP_Digest(bytes.data(), bytes.size(), digest, nullptr, EVP_sha256(), nullptr);
    std::string text;
    for (unsigned char byte : digest) text += {hexDigits[byte >> 4], hexDigits[byte & 15]};
    return text;
}

std::string writeManifest(const PackManifest& manifest) {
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

// The files in the pack's folder that a manifest entry stands for.
std::vector<std::string> namesOf(const std::string& name, const PackManifest::File& file) {
    return file.zip ? file.unpacked : std::vector{name};
}

void listFilesBelow(const std::string& folder, const std::string& prefix, std::vector<std::string>& names) {
    for (auto& file : filesIn(folder + prefix)) names.push_back(prefix + file);
    for (auto& inner : foldersIn(folder + prefix)) listFilesBelow(folder, prefix + inner + "/", names);
}

// There may be thousands, and writeFile() would wait for the disk after each.
bool unpack(const ZipEntry& entry, const std::string& folder) {
    if (!mayStand(entry.name)) return false;
    const std::string path = folder + entry.name;
    makeFolder(fs::path(path).parent_path());
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(entry.bytes.data()), std::ssize(entry.bytes));
    file.close();
    return file.good();
}

bool unpack(const Bytes& zip, const std::string& folder) {
    const std::string unpacking = folder + ".part/";
    removeFolder(unpacking);
    const auto unpacks = [&](const ZipEntry& entry) { return unpack(entry, unpacking); };
    const std::optional<std::vector<ZipEntry>> entries = readZip(zip);
    const bool isUnpacked = entries && makeFolder(unpacking) && std::ranges::all_of(*entries, unpacks) &&
                            syncFolder(unpacking) && moveFile(unpacking, folder);
    if (!isUnpacked) removeFolder(unpacking);  // else a full disk has no room for a save either
    return isUnpacked;
}

}  // namespace

bool PackManifest::holds(const std::string& wanted) const {
    auto isWanted = [&wanted](const std::string& name) { return name.ends_with(wanted); };
    return std::ranges::any_of(files,
                               [&](auto& entry) { return std::ranges::any_of(std::apply(namesOf, entry), isWanted); });
}

std::optional<PackManifest> readManifest(const std::string& json) {
    constexpr std::size_t longest = 8 << 20;
    constexpr double largestFile = 1 << 30;
    if (json.size() > longest) return {};
    picojson::value root = parseJson(json);
    if (!root.is<picojson::object>()) return {};
    PackManifest manifest;
    try {  // a missing or mistyped field throws
        manifest.version = root.get("version").get<std::string>();
        manifest.package = root.get("package").get<std::string>();
        manifest.manifest = root.get("manifest").get<std::string>();
        for (auto& [name, entry] : root.get("files").get<picojson::object>()) {
            PackManifest::File& file = manifest.files[name];
            double size = entry.get("size").get<double>();
            file.size = static_cast<std::size_t>(std::clamp(size, 0., largestFile));
            file.sha256 = entry.get("sha256").get<std::string>();
            file.zip = entry.contains("zip") && entry.get("zip").get<bool>();
            if (entry.contains("unpacked"))
                for (auto& part : entry.get("unpacked").get<picojson::array>())
                    file.unpacked.push_back(part.get<std::string>());
            bool isHash = file.sha256.size() == 64 && file.sha256.find_first_not_of(hexDigits) == std::string::npos;
            if (!isHash || !mayStand(name) || !std::all_of(file.unpacked.begin(), file.unpacked.end(), mayStand))
                return {};
        }
    } catch (const std::runtime_error&) { return {}; }
    return manifest;
}

// Where a verified file waits for replace(). The path follows from name and hash, so what lies there is right.
std::string PackFolder::stagedPath(const std::string& name, const PackManifest::File& file) const {
    return _path + loaded + sha256(name + file.sha256);
}

bool PackFolder::isStaged(const std::string& name, const PackManifest::File& file) const {
    return file.zip ? folderExists(stagedPath(name, file)) : fileExists(stagedPath(name, file));
}

std::optional<PackManifest> PackFolder::manifest() const {
    if (fileExists(_path + next)) finishReplacing();
    return readManifestFile(_path + standing);
}

std::vector<std::string> PackFolder::missing(const PackManifest& wanted) const {
    PackManifest present = manifest().value_or(PackManifest());
    auto stands = [&](const std::string& name, const PackManifest::File& file) {
        auto known = present.files.find(name);
        if (known == present.files.end() || known->second.sha256 != file.sha256 || known->second.zip != file.zip)
            return false;
        std::vector<std::string> names = namesOf(name, known->second);
        return std::all_of(names.begin(), names.end(), [this](auto& part) { return fileExists(_path + part); });
    };
    std::vector<std::string> names;
    for (auto& [name, file] : wanted.files)
        if (!isStaged(name, file) && !stands(name, file)) names.push_back(name);
    return names;
}

void PackFolder::prepare(const PackManifest& wanted) const {
    std::set<std::string> expected;
    for (auto& [name, file] : wanted.files) expected.insert(fs::path(stagedPath(name, file)).filename());
    const std::string folder = _path + loaded;
    makeFolder(folder);
    auto isExpected = [&](const std::string& name) { return expected.contains(name.substr(0, name.find('.'))); };
    for (const auto& names : {filesIn(folder), foldersIn(folder)})
        for (auto& name : names)
            if (!isExpected(name)) removeFolder(folder + name);
}

std::string PackFolder::downloadPath(const std::string& name, const PackManifest::File& file) const {
    return stagedPath(name, file) + ".begun";
}

ResourcePack::Event PackFolder::stage(const std::string& name, const PackManifest::File& file) const {
    using Event = ResourcePack::Event;
    const std::string arrived = downloadPath(name, file), path = stagedPath(name, file);
    const Bytes bytes = readPlainFile(arrived).value_or(Bytes());
    if (bytes.size() != file.size || sha256(bytes) != file.sha256) {
        removeFile(arrived);  // the next download begins anew
        return Event::Failed;
    }
    if (file.zip && !unpack(bytes, path)) return Event::UnpackingFailed;
    if (!file.zip && !writeFile(path, bytes)) return Event::Failed;
    removeFile(arrived);
    return Event::FileUpdated;
}

bool PackFolder::replace(PackManifest wanted) const {
    PackManifest present = manifest().value_or(PackManifest());
    for (auto& [name, file] : wanted.files) {
        if (!file.zip) continue;
        file.unpacked.clear();
        if (isStaged(name, file))
            listFilesBelow(stagedPath(name, file) + "/", "", file.unpacked);
        else
            file.unpacked = present.files[name].unpacked;
    }
    // Remove temporary files that a killed process left while writing the next manifest.
    for (auto& name : filesIn(_path + ".pack"))
        if (name.starts_with("next.")) removeFile(_path + ".pack/" + name);
    return makeFolder(_path + ".pack") && writeFile(_path + next, writeManifest(wanted)) && finishReplacing();
}

// Every step is idempotent, so an interrupted replacement can simply run again.
bool PackFolder::finishReplacing() const {
    std::optional<PackManifest> wanted = readManifestFile(_path + next);
    if (!wanted) {
        removeFile(_path + next);
        return false;
    }
    std::set<std::string> names;
    for (auto& [name, file] : wanted->files)
        for (auto& part : namesOf(name, file)) names.insert(part);
    if (auto present = readManifestFile(_path + standing))
        for (auto& [name, file] : present->files)
            for (auto& part : namesOf(name, file))
                if (!names.contains(part)) removeFile(_path + part);

    bool isWhole = true;
    for (auto& [name, file] : wanted->files)
        for (auto& part : namesOf(name, file)) {
            std::string from = stagedPath(name, file) + (file.zip ? "/" + part : ""), to = _path + part;
            if (folderExists(to)) removeFolder(to);  // a file replaces a former folder of its name
            if (fileExists(from)) {
                makeFolder(fs::path(to).parent_path());
                std::error_code failed;
                fs::rename(from, to, failed);  // moveFile() would wait for the disk after each
            }
            isWhole = isWhole && fileExists(to);
        }
    if (isWhole && moveFile(_path + next, _path + standing)) return removeFolder(_path + loaded);
    removeFolder(_path);
    return false;
}

}  // namespace engine
