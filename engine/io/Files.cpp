#include "engine/io/Files.h"
#include "engine/io/TemporaryFolder.h"
#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <mutex>
#include <set>
#include <sys/stat.h>
#include <unistd.h>
#include <unordered_map>

namespace engine {

namespace fs = std::filesystem;

namespace {

std::string withSlash(std::string folder) {
    if (!folder.empty() && folder.back() != '/') folder += '/';
    return folder;
}

std::string absolute(const std::string& folder) {
    std::error_code error;
    return withSlash(fs::absolute(folder, error).lexically_normal().string());
}

// Never destroyed: worker threads may still ask for files while the process ends.
struct Places {
    std::mutex mutex;
    std::string writable, assets = absolute(".");
    std::vector<std::string> searched = {""};
    std::vector<std::string> folders = {assets};                    // the search paths as absolute folders
    std::unordered_map<std::string, std::string> found;             // caches hits only: missing files may appear later
    std::unordered_map<std::string, std::set<std::string>> listed;  // what is in each folder that was searched
};
Places& places = *new Places;

std::atomic<std::uint8_t> scrambleKey = 0;

bool isAbsolute(const std::string& path) { return path.starts_with('/'); }

bool isFile(const std::string& path) {
    struct stat status;
    return stat(path.c_str(), &status) == 0 && S_ISREG(status.st_mode);
}

// These are to be called under the lock.
void forgetFiles() {
    places.found.clear();
    places.listed.clear();
}

void findFolders() {
    places.found.clear();
    places.folders.clear();
    for (auto& folder : places.searched)
        places.folders.push_back(withSlash(isAbsolute(folder) ? folder : places.assets + folder));
}

using IsWanted = bool (*)(const fs::directory_entry&);
std::vector<std::string> entriesIn(const std::string& folder, IsWanted isWanted = [](auto&) { return true; }) {
    std::vector<std::string> names;
    std::error_code error;
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
        if (isWanted(*entry)) names.push_back(entry->path().filename().string());
    return names;
}

// Whether the folder above was searched and has no such folder.
bool isKnownToBeMissing(const std::string& folder) {
    const fs::path path = folder.substr(0, folder.size() - 1);
    const auto parent = places.listed.find(withSlash(path.parent_path()));
    return parent != places.listed.end() && !parent->second.contains(path.filename());
}

// Reads each folder once: there are many, and most have few of the files.
bool isListed(const std::string& path) {
    const std::size_t name = path.rfind('/') + 1;
    const std::string folder = path.substr(0, name);
    const auto [known, isNew] = places.listed.try_emplace(folder);
    std::set<std::string>& entries = known->second;
    if (isNew && !isKnownToBeMissing(folder))
        for (std::string& entry : entriesIn(folder)) entries.insert(std::move(entry));
    return entries.contains(path.substr(name)) && isFile(path);
}

// Writing or removing a file may change which search path has it first.
void noteChange(const std::string& path) {
    std::lock_guard lock(places.mutex);
    for (auto& folder : places.folders)
        if (path.starts_with(folder) || folder.starts_with(withSlash(path))) return forgetFiles();
}

// The default writable folder: a temporary one that is removed at exit.
std::string folderUntilExit() {
    static const std::string folder = makeTemporaryFolder();
    std::atexit([] { removeFolder(folder); });
    return folder + "/";
}

class Descriptor {
public:
    explicit Descriptor(int number) : _number(number) {}
    Descriptor(const Descriptor&) = delete;
    ~Descriptor() {
        if (_number >= 0) ::close(_number);
    }
    operator int() const { return _number; }

private:
    int _number;
};

Descriptor openFolder(const std::string& path) {
    return Descriptor(::open(path.empty() ? "." : path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
}

bool writeAll(int file, std::span<const std::uint8_t> bytes) {
    while (!bytes.empty()) {
        ssize_t count = ::write(file, bytes.data(), bytes.size());
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) return false;
        bytes = bytes.subspan(static_cast<std::size_t>(count));
    }
    return true;
}

}  // namespace

// ---- Places ----

const std::string& writablePath() {
    std::lock_guard lock(places.mutex);
    if (places.writable.empty()) places.writable = folderUntilExit();
    return places.writable;
}

void setWritablePath(const std::string& folder) {
    makeFolder(folder);
    std::lock_guard lock(places.mutex);
    places.writable = absolute(folder);
}

void setAssetPath(const std::string& folder) {
    std::lock_guard lock(places.mutex);
    places.assets = absolute(folder.empty() ? "." : folder);
    findFolders();
}

const std::vector<std::string>& searchPaths() { return places.searched; }

void setSearchPaths(std::vector<std::string> folders) {
    std::lock_guard lock(places.mutex);
    places.searched = std::move(folders);
    findFolders();
}

void addSearchPath(const std::string& folder) {
    std::lock_guard lock(places.mutex);
    places.searched.push_back(folder);
    findFolders();
}

std::string fullPath(const std::string& file) {
    if (file.empty()) return "";
    if (isAbsolute(file)) return isFile(file) ? file : "";
    std::lock_guard lock(places.mutex);
    if (auto known = places.found.find(file); known != places.found.end()) return known->second;
    for (auto has : {isListed, isFile})  // a file that is listed nowhere may be new
        for (auto& folder : places.folders)
            if (has(folder + file)) return places.found[file] = folder + file;
    return "";
}

// ---- Reading ----

bool fileExists(const std::string& file) { return !fullPath(file).empty(); }

std::optional<Bytes> readPlainFile(const std::string& file) {
    Descriptor source(::open(fullPath(file).c_str(), O_RDONLY | O_CLOEXEC));
    struct stat status;
    if (source < 0 || fstat(source, &status) != 0) return {};
    Bytes bytes(static_cast<std::size_t>(status.st_size));
    for (std::size_t done = 0; done < bytes.size();) {
        ssize_t count = ::read(source, bytes.data() + done, bytes.size() - done);
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) return {};
        done += static_cast<std::size_t>(count);
    }
    return bytes;
}

std::optional<Bytes> readFile(const std::string& file) {
    std::optional<Bytes> bytes = readPlainFile(file);
    if (std::uint8_t key = scrambleKey; key && bytes)
        for (auto& byte : *bytes) byte ^= key;
    return bytes;
}

std::optional<std::string> readText(const std::string& file) {
    std::optional<Bytes> bytes = readFile(file);
    if (!bytes) return {};
    return std::string(bytes->begin(), bytes->end());
}

void setScrambleKey(std::uint8_t key) { scrambleKey = key; }

// ---- Writing ----

bool writeFile(const std::string& path, std::span<const std::uint8_t> bytes) {
    std::string aside = path + ".XXXXXX";
    {
        Descriptor file(mkostemp(aside.data(), O_CLOEXEC));
        if (file < 0) return false;
        if (!writeAll(file, bytes) || fchmod(file, 0644) != 0 || fsync(file) != 0) {
            ::unlink(aside.c_str());
            return false;
        }
    }
    if (moveFile(aside, path)) return true;
    ::unlink(aside.c_str());
    return false;
}

bool writeFile(const std::string& path, const std::string& text) {
    return writeFile(path, std::span(reinterpret_cast<const std::uint8_t*>(text.data()), text.size()));
}

bool removeFile(const std::string& path) {
    bool removed = ::unlink(path.c_str()) == 0;
    noteChange(path);
    return removed;
}

bool moveFile(const std::string& from, const std::string& to) {
    bool moved = ::rename(from.c_str(), to.c_str()) == 0;
    if (moved) {
        const Descriptor folder = openFolder(fs::path(to).parent_path());
        if (folder >= 0) fsync(folder);  // until then a power cut undoes it
    } else if (errno == EXDEV) {         // across file systems
        std::optional<Bytes> bytes = readPlainFile(fs::absolute(from).string());
        moved = bytes && writeFile(to, *bytes) && ::unlink(from.c_str()) == 0;
    }
    noteChange(from);
    noteChange(to);
    return moved;
}

std::optional<std::uintmax_t> fileSize(const std::string& path) {
    struct stat status;
    if (stat(path.c_str(), &status) != 0 || !S_ISREG(status.st_mode)) return {};
    return static_cast<std::uintmax_t>(status.st_size);
}

std::uintmax_t freeSpace() {
    std::error_code unknown;  // then there seems to be no end of it
    return fs::space(writablePath(), unknown).available;
}

// ---- Folders ----

bool folderExists(const std::string& path) {
    std::error_code error;
    return fs::is_directory(path, error);
}

bool makeFolder(const std::string& path) {
    std::error_code error;
    fs::create_directories(path, error);
    return folderExists(path);
}

bool removeFolder(const std::string& path) {
    std::error_code error;
    fs::remove_all(path, error);
    noteChange(path);
    return !error;
}

// One wait for the whole file system. A wait for each file takes thirty times as long.
bool syncFolder(const std::string& path) {
    const Descriptor folder = openFolder(path);
    return folder >= 0 && syncfs(folder) == 0;
}

bool canSyncNames(const std::string& path) {
    const Descriptor folder = openFolder(path);
    return folder < 0 || fsync(folder) == 0 || errno != EINVAL;  // EINVAL: it cannot; other errors: the drive fails
}

std::vector<std::string> filesIn(const std::string& folder) {
    return entriesIn(folder, [](const fs::directory_entry& entry) {
        std::error_code error;
        return entry.is_regular_file(error);
    });
}

std::vector<std::string> foldersIn(const std::string& folder) {
    return entriesIn(folder, [](const fs::directory_entry& entry) {
        std::error_code error;
        return entry.is_directory(error);
    });
}

bool staysInside(const std::string& path) {
    auto isForbidden = [](unsigned char letter) { return letter < 0x20 || letter == '\\'; };
    if (path.empty() || std::any_of(path.begin(), path.end(), isForbidden)) return false;
    fs::path parts = path;
    return std::none_of(parts.begin(), parts.end(),
                        [](const fs::path& part) { return part == "/" || part == "" || part == "." || part == ".."; });
}

}  // namespace engine
