#pragma once
#include <string>

namespace server {

// While one exists, no other thread or server changes this state folder. The constructor waits until it is free.
class FolderLock {
public:
    explicit FolderLock(const std::string& folder);  // ends in "/", and is created if need be
    ~FolderLock();

private:
    int _file;
};

}  // namespace server
