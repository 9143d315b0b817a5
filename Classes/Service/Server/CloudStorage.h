#pragma once
#include "engine/io/Files.h"
#include <functional>

// Files in cloud storage. The phone can carry out only one request at a time, and may never answer. So requests wait
// for each other here, and one without an answer has failed after a minute.
namespace CloudStorage {

void upload(const std::string& folder, const std::string& name, const engine::Bytes& content,
            std::function<void(bool succeeded)> done);
// Asks for the time at which the file was uploaded, in seconds since 1970; 0 when it does not exist.
void askWhenStored(const std::string& folder, const std::string& name, std::function<void(std::int64_t time)> done);

// Whether the name is safe, that is, no path. Check each name that a player has typed or a server has sent.
bool isFileName(const std::string& name);

}  // namespace CloudStorage
