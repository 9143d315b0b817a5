#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

// The files of a folder, by their path in it.
using Files = std::map<std::string, std::string>;

// Every state in which a power cut during `action` may leave the folder, in order; the last one is that right after it.
// Each file keeps the content that was last synced, and the names are those of the last sync of a folder.
std::vector<Files> powerCutsDuring(const std::string& folder, const std::function<void()>& action);

// The error with which syncing a folder fails, or 0. Some network drives and shared folders answer EINVAL.
inline int folderSyncError = 0;

// Replaces the folder's content with these files.
void leave(const std::string& folder, const Files& files);
