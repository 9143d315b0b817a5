#pragma once
#include <cerrno>
#include <functional>
#include <sqlite3.h>
#include <unistd.h>

// Observes SQLite's file operations for as long as it lives.
class Disk {
public:
    enum Moment { Write, Commit, Committed };
    // `watch` returns false to make the write fail.
    explicit Disk(std::function<bool(Moment)> watch) {
        _watch = std::move(watch);
        replace(
            "write",
            +[](int file, const void* bytes, size_t count) { return has(Write) ? write(file, bytes, count) : -1; });
        for (const char* name : {"pwrite", "pwrite64"})
            replace(
                name, +[](int file, const void* bytes, size_t count, off_t at) {
                    return has(Write) ? pwrite(file, bytes, count, at) : -1;
                });
        replace(
            "unlink", +[](const char* journal) {
                const int result = has(Commit) ? unlink(journal) : -1;
                _watch(Committed);
                return result;
            });
    }
    ~Disk() { files()->xSetSystemCall(files(), nullptr, nullptr); }

private:
    static sqlite3_vfs* files() { return sqlite3_vfs_find(nullptr); }
    static void replace(const char* name, auto call) {
        if (files()->xGetSystemCall(files(), name))
            files()->xSetSystemCall(files(), name, reinterpret_cast<sqlite3_syscall_ptr>(call));
    }
    static bool has(Moment moment) {
        if (_watch(moment)) return true;
        errno = ENOSPC;
        return false;
    }
    static inline std::function<bool(Moment)> _watch;
};
