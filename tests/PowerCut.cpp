#include "tests/PowerCut.h"
#include "engine/io/Files.h"
#include <cerrno>
#include <filesystem>
#include <mutex>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

class Disk {
public:
    explicit Disk(std::string folder) : _folder(std::move(folder)) { storeAll(); }

    void storeAll() {
        for (const auto& [path, file] : namesNow()) _contents[file] = contentOf(_folder + path);
        storeNames();
    }

    void store(int file) {
        struct stat status;
        fstat(file, &status);
        if (S_ISDIR(status.st_mode)) return storeNames();
        _contents[status.st_ino] = contentOf("/proc/self/fd/" + std::to_string(file));
        note();
    }

    std::vector<Files> cuts;

private:
    static std::string contentOf(const std::string& path) {
        const engine::Bytes bytes = engine::readPlainFile(path).value_or(engine::Bytes());
        return {bytes.begin(), bytes.end()};
    }

    std::map<std::string, ino_t> namesNow() const {
        std::map<std::string, ino_t> names;
        struct stat status;
        for (const auto& entry : fs::recursive_directory_iterator(_folder))
            if (entry.is_regular_file() && stat(entry.path().c_str(), &status) == 0)
                names[entry.path().string().substr(_folder.size())] = status.st_ino;
        return names;
    }

    void storeNames() {
        _names = namesNow();
        note();
    }

    void note() {
        Files& left = cuts.emplace_back();
        for (const auto& [path, file] : _names) left[path] = _contents[file];
    }

    const std::string _folder;
    std::map<std::string, ino_t> _names;     // as they were last synced
    std::map<ino_t, std::string> _contents;  // the same; a file that never was is empty
};

std::mutex turns;
Disk* watched = nullptr;

}  // namespace

// These take the place of the system's own, for all libraries too.
extern "C" int fsync(int file) {
    const std::lock_guard turn(turns);
    struct stat status;
    if (folderSyncError != 0 && fstat(file, &status) == 0 && S_ISDIR(status.st_mode)) {
        errno = folderSyncError;
        return -1;
    }
    if (watched) watched->store(file);
    return static_cast<int>(syscall(SYS_fsync, file));
}

extern "C" int fdatasync(int file) { return fsync(file); }

extern "C" int syncfs(int file) noexcept {
    const std::lock_guard turn(turns);
    if (watched) watched->storeAll();
    return static_cast<int>(syscall(SYS_syncfs, file));
}

std::vector<Files> powerCutsDuring(const std::string& folder, const std::function<void()>& action) {
    Disk disk(folder);
    const auto watch = [](Disk* next) {
        const std::lock_guard turn(turns);
        watched = next;
    };
    watch(&disk);
    action();
    watch(nullptr);
    return std::move(disk.cuts);
}

void leave(const std::string& folder, const Files& files) {
    engine::removeFolder(folder);
    for (const auto& [path, content] : files) {
        engine::makeFolder(fs::path(folder + path).parent_path());
        engine::writeFile(folder + path, content);
    }
}
