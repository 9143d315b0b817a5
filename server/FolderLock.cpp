#include "server/FolderLock.h"
#include <fcntl.h>
#include <filesystem>
#include <stdexcept>
#include <sys/file.h>
#include <unistd.h>

namespace server {

FolderLock::FolderLock(const std::string& folder) {
    std::filesystem::create_directories(folder);
    _file = open((folder + "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (_file < 0 || flock(_file, LOCK_EX) != 0) throw std::runtime_error("cannot lock " + folder);
}

FolderLock::~FolderLock() { close(_file); }

}  // namespace server
