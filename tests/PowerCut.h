#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

// The contents of a folder's files, by their paths in it.
using Files = std::map<std::string, std::string>;

// Runs `action`, and returns all states in which a power cut may leave the folder meanwhile, in order. The last state
// is that of a power cut right after `action`. After a power cut, a file has the content of its last fsync, and exists
// under the name that it had when a folder was last synced.
std::vector<Files> powerCutsDuring(const std::string& folder, const std::function<void()>& action);

// When not 0, fsync() of a folder fails with this error, as on some network drives, which answer EINVAL.
inline int folderSyncError = 0;

// Replaces the folder's content with `files`, as if the power had been cut at that moment.
void restoreAfterPowerCut(const std::string& folder, const Files& files);
