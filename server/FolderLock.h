#pragma once
#include <string>

namespace server {

// Locks the folder of the server's state, for as long as this object lives, against other threads and other servers.
// The constructor waits until nobody else has the lock.
class FolderLock {
public:
    explicit FolderLock(const std::string& folder);  // creates the folder if it is missing; `folder` ends in "/"
    ~FolderLock();

private:
    int _file;
};

}  // namespace server
