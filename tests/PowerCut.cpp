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

// What has reached the disk: only that survives a power cut.
class SyncedFolder {
public:
    explicit SyncedFolder(std::string folder) : _folder(std::move(folder)) { syncAll(); }

    void syncAll() {
        for (const auto& [path, file] : currentNames()) _contents[file] = contentOf(_folder + path);
        syncNames();
    }

    void sync(int fileOrFolder) {
        struct stat status;
        fstat(fileOrFolder, &status);
        if (S_ISDIR(status.st_mode)) return syncNames();
        _contents[status.st_ino] = contentOf("/proc/self/fd/" + std::to_string(fileOrFolder));
        addPowerCut();
    }

    std::vector<Files> powerCuts;  // what would be left after each sync

private:
    static std::string contentOf(const std::string& path) {
        const engine::Bytes bytes = engine::readPlainFile(path).value_or(engine::Bytes());
        return {bytes.begin(), bytes.end()};
    }

    std::map<std::string, ino_t> currentNames() const {
        std::map<std::string, ino_t> names;
        struct stat status;
        for (const auto& entry : fs::recursive_directory_iterator(_folder))
            if (entry.is_regular_file() && stat(entry.path().c_str(), &status) == 0)
                names[entry.path().string().substr(_folder.size())] = status.st_ino;
        return names;
    }

    void syncNames() {
        _names = currentNames();
        addPowerCut();
    }

    void addPowerCut() {
        Files& files = powerCuts.emplace_back();
        for (const auto& [path, file] : _names) files[path] = _contents[file];  // empty if never synced
    }

    const std::string _folder;
    std::map<std::string, ino_t> _names;     // inode numbers, as of the last sync of a folder
    std::map<ino_t, std::string> _contents;  // by inode number, as of each file's last sync
};

std::mutex mutex;
SyncedFolder* watched = nullptr;

}  // namespace

// These three replace functions of the C library, also for SQLite.
extern "C" int fsync(int file) {
    const std::lock_guard lock(mutex);
    struct stat status;
    if (folderSyncError != 0 && fstat(file, &status) == 0 && S_ISDIR(status.st_mode)) {
        errno = folderSyncError;
        return -1;
    }
    if (watched) watched->sync(file);
    return static_cast<int>(syscall(SYS_fsync, file));
}

extern "C" int fdatasync(int file) { return fsync(file); }

extern "C" int syncfs(int file) noexcept {
    const std::lock_guard lock(mutex);
    if (watched) watched->syncAll();
    return static_cast<int>(syscall(SYS_syncfs, file));
}

std::vector<Files> powerCutsDuring(const std::string& folder, const std::function<void()>& action) {
    SyncedFolder synced(folder);
    const auto watch = [](SyncedFolder* next) {
        const std::lock_guard lock(mutex);
        watched = next;
    };
    watch(&synced);
    action();
    watch(nullptr);
    return std::move(synced.powerCuts);
}

void restoreAfterPowerCut(const std::string& folder, const Files& files) {
    engine::removeFolder(folder);
    for (const auto& [path, content] : files) {
        engine::makeFolder(fs::path(folder + path).parent_path());
        engine::writeFile(folder + path, content);
    }
}
