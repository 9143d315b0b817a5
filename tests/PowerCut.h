#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

// Contents by path.
using Files = std::map<std::string, std::string>;

// All states in which a power cut during `action` may leave the folder, in order, and last the state right after it. A
// file keeps the content of its last fsync, and the name of the last sync of a folder.
std::vector<Files> powerCutsDuring(const std::string& folder, const std::function<void()>& action);

// Not 0: fsync() of a folder fails with this error, such as EINVAL on some network drives.
inline int folderSyncError = 0;

void restoreAfterPowerCut(const std::string& folder, const Files& files);
