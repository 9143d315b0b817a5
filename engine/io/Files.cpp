#include "engine/io/Files.h"
#include "engine/io/TemporaryFolder.h"
#include <algorithm>
#include <array>
#include <atomic>
#include <cctype>
#include <cerrno>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <map>
#include <mutex>
#include <set>
#include <sys/stat.h>
#include <unistd.h>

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
    std::vector<std::string> folders = {assets};          // the search paths as absolute folders
    std::map<std::string, std::string> found;             // caches hits only: missing files may appear later
    std::map<std::string, std::set<std::string>> listed;  // the files of each folder that was searched
};
Places& places = *new Places;

std::atomic<std::uint8_t> scrambleKey = 0;

bool isAbsolute(const std::string& path) { return path.starts_with('/'); }

bool isFile(const std::string& path) {
    struct stat status;
    return stat(path.c_str(), &status) == 0 && S_ISREG(status.st_mode);
}

// These three are to be called under the lock.
void forgetFiles() {
    places.found.clear();
    places.listed.clear();
}

void findFolders() {
    forgetFiles();
    places.folders.clear();
    for (auto& folder : places.searched)
        places.folders.push_back(withSlash(isAbsolute(folder) ? folder : places.assets + folder));
}

// Reads each folder once: there are many, and most have few of the files.
bool isListed(const std::string& path) {
    const std::size_t name = path.rfind('/') + 1;
    const auto [folder, isNew] = places.listed.try_emplace(path.substr(0, name));
    if (isNew)
        for (const std::string& file : filesIn(folder->first)) folder->second.insert(file);
    return folder->second.contains(path.substr(name));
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
    if (folder.empty()) std::_Exit(1);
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

bool writeAll(int file, std::span<const std::uint8_t> bytes) {
    while (!bytes.empty()) {
        ssize_t count = ::write(file, bytes.data(), bytes.size());
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) return false;
        bytes = bytes.subspan(static_cast<std::size_t>(count));
    }
    return true;
}

std::vector<std::string> entriesIn(const std::string& folder, bool (*wanted)(const fs::directory_entry&)) {
    std::vector<std::string> names;
    std::error_code error;
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
        if (wanted(*entry)) names.push_back(entry->path().filename().string());
    return names;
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
    for (auto has : {isListed, isFile})  // a file that was listed nowhere may have come since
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
    if (!moveFile(aside, path)) {
        ::unlink(aside.c_str());
        return false;
    }
    std::string folder = fs::path(path).parent_path().string();
    Descriptor entry(::open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
    if (entry >= 0) fsync(entry);  // makes the rename durable too
    return true;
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
    if (!moved && errno == EXDEV) {  // across file systems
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

// ---- Codecs ----

namespace {
constexpr char base64Digits[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
}

std::string toBase64(std::span<const std::uint8_t> bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t i = 0; i < bytes.size(); i += 3) {
        std::size_t count = std::min<std::size_t>(3, bytes.size() - i);
        std::uint32_t group = 0;
        for (std::size_t k = 0; k < 3; ++k) group = group << 8 | (k < count ? bytes[i + k] : 0);
        for (std::size_t k = 0; k < 4; ++k) text += k <= count ? base64Digits[group >> (18 - 6 * k) & 63] : '=';
    }
    return text;
}

std::optional<Bytes> fromBase64(const std::string& text) {
    static const auto values = [] {
        std::array<std::int8_t, 256> table;
        table.fill(-1);
        for (std::int8_t i = 0; i < 64; ++i) table[static_cast<std::uint8_t>(base64Digits[i])] = i;
        return table;
    }();
    Bytes bytes;
    bytes.reserve(text.size() / 4 * 3);
    std::uint32_t group = 0;
    std::size_t digits = 0, padding = 0;
    for (char letter : text) {
        if (letter == ' ' || letter == '\n' || letter == '\r' || letter == '\t') continue;
        int value = values[static_cast<std::uint8_t>(letter)];
        if (letter == '=' ? ++padding > 2 : value < 0 || padding > 0) return {};
        group = group << 6 | static_cast<std::uint32_t>(letter == '=' ? 0 : value);
        if (++digits % 4 == 0)
            for (int shift : {16, 8, 0}) bytes.push_back(static_cast<std::uint8_t>(group >> shift));
    }
    if (digits % 4 != 0) return {};
    bytes.resize(bytes.size() - padding);
    return bytes;
}

std::string toPercent(const std::string& text, const std::string& keep) {
    std::string result;
    for (char letter : text) {
        char code[4];
        std::snprintf(code, sizeof code, "%%%02X", static_cast<std::uint8_t>(letter));
        bool isPlain = std::isalnum(static_cast<std::uint8_t>(letter)) || ("-_" + keep).find(letter) != keep.npos;
        result += isPlain ? std::string(1, letter) : code;
    }
    return result;
}

namespace {

constexpr char32_t unreadable = 0xFFFD;

// Decodes the UTF-8 character at `at`, and advances `at` past it.
char32_t nextLetter(const std::string& text, std::size_t& at) {
    auto byte = [&](std::size_t i) { return i < text.size() ? static_cast<std::uint8_t>(text[i]) : 0u; };
    std::uint32_t first = byte(at++);
    if (first < 0x80) return first;
    int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
    if (first < 0xC2 || first > 0xF4) return unreadable;
    char32_t letter = first & (0x3F >> more);
    for (int i = 0; i < more; ++i, ++at) {
        if ((byte(at) & 0xC0) != 0x80) return unreadable;
        letter = letter << 6 | (byte(at) & 0x3F);
    }
    constexpr char32_t least[] = {0, 0x80, 0x800, 0x10000};
    bool isSurrogate = letter >= 0xD800 && letter < 0xE000;
    return letter < least[more] || letter > 0x10FFFF || isSurrogate ? unreadable : letter;
}

}  // namespace

std::u16string toUtf16(const std::string& text) {
    std::u16string result;
    result.reserve(text.size());
    for (std::size_t at = 0; at < text.size();) {
        char32_t letter = nextLetter(text, at);
        if (letter < 0x10000) {
            result += static_cast<char16_t>(letter);
        } else {
            result += static_cast<char16_t>(0xD7C0 + (letter >> 10));
            result += static_cast<char16_t>(0xDC00 + (letter & 0x3FF));
        }
    }
    return result;
}

std::string toUtf8(const std::u16string& text) {
    std::string result;
    result.reserve(text.size() * 3);
    for (std::size_t i = 0; i < text.size(); ++i) {
        char32_t letter = text[i];
        if (letter >= 0xD800 && letter < 0xE000) {
            bool isPair = letter < 0xDC00 && i + 1 < text.size() && (text[i + 1] & 0xFC00) == 0xDC00;
            letter = isPair ? 0x10000 + ((letter & 0x3FF) << 10) + (text[++i] & 0x3FF) : unreadable;
        }
        int more = letter < 0x80 ? 0 : letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
        constexpr std::uint32_t lead[] = {0, 0xC0, 0xE0, 0xF0};
        result += static_cast<char>(lead[more] | letter >> 6 * more);
        while (more-- > 0) result += static_cast<char>(0x80 | (letter >> 6 * more & 0x3F));
    }
    return result;
}

}  // namespace engine
