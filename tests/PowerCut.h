#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

// The files of a folder, by their path in it.
using Files = std::map<std::string, std::string>;

// What may be left in the folder when the battery dies while `action` runs, in order; the last one, when it dies right
// after. A phone keeps of each file what was synced, under the names that stood when a folder was last synced.
std::vector<Files> powerCutsDuring(const std::string& folder, const std::function<void()>& action);

// What each try to sync a folder fails with, or 0. Some network drives and shared folders answer EINVAL.
inline int folderSyncError = 0;

// Makes this all that the folder holds.
void leave(const std::string& folder, const Files& files);
