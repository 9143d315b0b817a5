#pragma once
#include <cerrno>
#include <functional>
#include <sqlite3.h>
#include <unistd.h>

// Reports when SQLite writes to its files, and can make a write fail.
class Disk {
public:
    enum Moment {
        Write,
        Commit,  // SQLite is about to delete its journal, which makes the transaction final
        Committed
    };
    // `onMoment` returns false to let the write or the commit fail, as on a full disk or with another `error`.
    explicit Disk(std::function<bool(Moment)> onMoment, int error = ENOSPC) {
        _onMoment = std::move(onMoment);
        _error = error;
        replace(
            "write", +[](int file, const void* bytes, size_t count) {
                return succeeds(Write) ? write(file, bytes, count) : -1;
            });
        for (const char* name : {"pwrite", "pwrite64"})
            replace(
                name, +[](int file, const void* bytes, size_t count, off_t at) {
                    return succeeds(Write) ? pwrite(file, bytes, count, at) : -1;
                });
        replace(
            "unlink", +[](const char* journal) {
                const int result = succeeds(Commit) ? unlink(journal) : -1;
                _onMoment(Committed);
                return result;
            });
    }
    ~Disk() { fileSystem()->xSetSystemCall(fileSystem(), nullptr, nullptr); }  // restores the system's functions

private:
    static sqlite3_vfs* fileSystem() { return sqlite3_vfs_find(nullptr); }
    static void replace(const char* name, auto function) {
        if (fileSystem()->xGetSystemCall(fileSystem(), name))
            fileSystem()->xSetSystemCall(fileSystem(), name, reinterpret_cast<sqlite3_syscall_ptr>(function));
    }
    static bool succeeds(Moment moment) {
        if (_onMoment(moment)) return true;
        errno = _error;
        return false;
    }
    static inline std::function<bool(Moment)> _onMoment;
    static inline int _error = ENOSPC;
};
