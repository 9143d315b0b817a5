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

// Never destroyed: worker threads may look for files while the process ends.
struct Places {
    std::mutex mutex;
    std::string writable, assets = absolute(".");
    std::vector<std::string> searchPaths = {""};
    std::vector<std::string> folders = {assets};  // the absolute search paths
    // What earlier searches have found. Missing files are not stored, since they may be added later.
    std::unordered_map<std::string, std::string> fullPaths;
    std::unordered_map<std::string, std::set<std::string>> contents;  // the names in each folder that was searched
};
Places& places = *new Places;

std::atomic<std::uint8_t> scrambleKey = 0;

bool isAbsolute(const std::string& path) { return path.starts_with('/'); }

bool isFile(const std::string& path) {
    struct stat status;
    return stat(path.c_str(), &status) == 0 && S_ISREG(status.st_mode);
}

// ---- Search, for callers that have locked places.mutex ----

// Called when the search paths or the asset path have changed: a file may now be found elsewhere.
void updateFolders() {
    places.fullPaths.clear();
    places.folders.clear();
    for (auto& folder : places.searchPaths)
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

// False unless an earlier search has read the parent folder.
bool isKnownToBeMissing(const std::string& folder) {
    const fs::path path = folder.substr(0, folder.size() - 1);  // without the last slash
    const auto parent = places.contents.find(withSlash(path.parent_path()));
    return parent != places.contents.end() && !parent->second.contains(path.filename());
}

// Reads the names from the disk only once, so later files may be missing.
const std::set<std::string>& namesIn(const std::string& folder) {
    const auto [entry, isNew] = places.contents.try_emplace(folder);
    std::set<std::string>& names = entry->second;
    if (isNew && !isKnownToBeMissing(folder))
        for (std::string& name : entriesIn(folder)) names.insert(std::move(name));
    return names;
}

// Faster than isFile() in a search through many folders, most of which lack the file. Misses a file that was added
// after an earlier search.
bool isKnownFile(const std::string& path) {
    const std::size_t nameStart = path.rfind('/') + 1;
    const std::string folder = path.substr(0, nameStart), name = path.substr(nameStart);
    if (!namesIn(folder).contains(name)) return false;
    return isFile(path);  // namesIn() may list folders and deleted files
}

std::string findInFolders(const std::string& file, bool (*exists)(const std::string& path)) {
    for (auto& folder : places.folders)
        if (exists(folder + file)) return folder + file;
    return "";
}

// ---- Helpers that need no lock ----

// Called when a file or folder was written, moved or removed. The search for pictures and other files remembers what it
// has found, and the names in the folders where it has looked. If one of these folders has changed, this makes it look
// again.
void clearCachesFor(const std::string& path) {
    std::lock_guard lock(places.mutex);
    // False for the player's saves, which change often: they are in a folder where the game searches for nothing.
    const bool isSearched = std::ranges::any_of(places.contents, [&](const auto& entry) {
        const std::string& folder = entry.first;
        // Either a file in this folder has changed, or the folder itself was removed, perhaps with others around it.
        const bool isInside = path.starts_with(folder), containsFolder = folder.starts_with(withSlash(path));
        return isInside || containsFolder;
    });
    if (!isSearched) return;
    places.fullPaths.clear();
    places.contents.clear();
}

// For a run without setWritablePath(), such as a test. Removed at exit.
std::string folderUntilExit() {
    static const std::string folder = makeTemporaryFolder();
    std::atexit([] { removeFolder(folder); });
    return folder + "/";
}

// The number of an open file or folder; below 0 if it could not be opened.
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

// A single call of write() may store only some of the bytes.
bool writeAll(int file, std::span<const std::uint8_t> bytes) {
    while (!bytes.empty()) {
        const ssize_t count = ::write(file, bytes.data(), bytes.size());
        const bool wasInterrupted = count < 0 && errno == EINTR;
        if (wasInterrupted) continue;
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
    updateFolders();
}

const std::vector<std::string>& searchPaths() { return places.searchPaths; }

void setSearchPaths(std::vector<std::string> folders) {
    std::lock_guard lock(places.mutex);
    places.searchPaths = std::move(folders);
    updateFolders();
}

void addSearchPath(const std::string& folder) {
    std::lock_guard lock(places.mutex);
    places.searchPaths.push_back(folder);
    updateFolders();
}

std::string fullPath(const std::string& file) {
    if (file.empty()) return "";
    if (isAbsolute(file)) return isFile(file) ? file : "";
    std::lock_guard lock(places.mutex);
    if (auto cached = places.fullPaths.find(file); cached != places.fullPaths.end()) return cached->second;
    std::string path = findInFolders(file, isKnownFile);
    // isKnownFile() misses a file that was added after an earlier search.
    if (path.empty()) path = findInFolders(file, isFile);
    if (!path.empty()) places.fullPaths[file] = path;
    return path;
}

// ---- Reading ----

bool fileExists(const std::string& file) { return !fullPath(file).empty(); }

std::optional<Bytes> readPlainFile(const std::string& file, std::size_t maxBytes) {
    Descriptor source(::open(fullPath(file).c_str(), O_RDONLY | O_CLOEXEC));
    struct stat status;
    if (source < 0 || fstat(source, &status) != 0) return {};
    Bytes bytes(std::min(maxBytes, static_cast<std::size_t>(status.st_size)));
    std::size_t done = 0;
    while (done < bytes.size()) {  // a single call of read() may return only a part of the file
        const ssize_t count = ::read(source, bytes.data() + done, bytes.size() - done);
        const bool wasInterrupted = count < 0 && errno == EINTR;
        if (wasInterrupted) continue;
        if (count <= 0) return {};
        done += static_cast<std::size_t>(count);
    }
    return bytes;
}

std::optional<Bytes> readFile(const std::string& file, std::size_t maxBytes) {
    std::optional<Bytes> bytes = readPlainFile(file, maxBytes);
    const std::uint8_t key = scrambleKey;
    if (bytes && key != 0)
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

// Writes a temporary file, which then replaces the old one. So the old file stays complete if the game is killed while
// it writes.
bool writeFile(const std::string& path, std::span<const std::uint8_t> bytes) {
    constexpr mode_t readableByAll = 0644;     // mkostemp() lets only the owner read it
    std::string temporary = path + ".XXXXXX";  // mkostemp() replaces the X's
    bool isWritten = false;
    {
        Descriptor file(mkostemp(temporary.data(), O_CLOEXEC));
        if (file < 0) return false;
        isWritten = writeAll(file, bytes) && fchmod(file, readableByAll) == 0 && fsync(file) == 0;
    }  // closes the file
    if (isWritten && moveFile(temporary, path)) return true;
    ::unlink(temporary.c_str());
    return false;
}

bool writeFile(const std::string& path, const std::string& text) {
    return writeFile(path, std::span(reinterpret_cast<const std::uint8_t*>(text.data()), text.size()));
}

bool removeFile(const std::string& path) {
    const bool isRemoved = ::unlink(path.c_str()) == 0;
    clearCachesFor(path);
    return isRemoved;
}

// Needed for another file system, to which rename() cannot move a file.
static bool copyAndRemove(const std::string& from, const std::string& to) {
    // An absolute path, which is not looked up on the search paths.
    const std::optional<Bytes> bytes = readPlainFile(fs::absolute(from).string());
    return bytes && writeFile(to, *bytes) && ::unlink(from.c_str()) == 0;
}

bool moveFile(const std::string& from, const std::string& to) {
    bool isMoved = ::rename(from.c_str(), to.c_str()) == 0;
    const bool isOtherFileSystem = !isMoved && errno == EXDEV;
    if (isMoved) {
        const Descriptor folder = openFolder(fs::path(to).parent_path());
        if (folder >= 0) fsync(folder);  // otherwise a power cut could undo the change
    } else if (isOtherFileSystem) {
        isMoved = copyAndRemove(from, to);
    }
    clearCachesFor(from);
    clearCachesFor(to);
    return isMoved;
}

std::optional<std::uintmax_t> fileSize(const std::string& path) {
    struct stat status;
    if (stat(path.c_str(), &status) != 0 || !S_ISREG(status.st_mode)) return {};
    return static_cast<std::uintmax_t>(status.st_size);
}

std::uintmax_t freeSpace() {
    std::error_code ignored;  // after an error, `available` is the largest number
    return fs::space(writablePath(), ignored).available;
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
    clearCachesFor(path);
    return !error;
}

// Waits for the whole file system: doing so for each file would take thirty times as long.
bool syncFolder(const std::string& path) {
    const Descriptor folder = openFolder(path);
    return folder >= 0 && syncfs(folder) == 0;
}

// fsync() fails with EINVAL if the drive cannot sync a folder. Other errors, such as for a missing folder, say nothing
// about the drive.
bool canSyncNames(const std::string& path) {
    const Descriptor folder = openFolder(path);
    const bool isUnsupported = fsync(folder) != 0 && errno == EINVAL;
    return !isUnsupported;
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
    if (path.empty() || std::ranges::any_of(path, isForbidden)) return false;
    const fs::path parts = path;
    return std::none_of(parts.begin(), parts.end(),
                        [](const fs::path& part) { return part == "/" || part == "" || part == "." || part == ".."; });
}

}  // namespace engine
