#pragma once
#include <string>

namespace server {

// Locks the folder of the server's state against other threads and other servers. The constructor waits for the lock.
class FolderLock {
public:
    explicit FolderLock(const std::string& folder);  // created if missing; ends in "/"
    ~FolderLock();

private:
    int _file;
};

}  // namespace server
