#pragma once
#include "engine/io/Files.h"
#include <functional>

// Files in cloud storage. The phone carries out only one request at a time, so the others wait here. After a minute
// without an answer, a request has failed; a later answer may be taken for that to the next request of the same kind.
namespace CloudStorage {

// Fails if isFileName() rejects the name.
void upload(const std::string& folder, const std::string& name, const engine::Bytes& content,
            std::function<void(bool succeeded)> done);
// `time`: in seconds since 1970; 0: there is no such file, or no answer.
void requestUploadTime(const std::string& folder, const std::string& name, std::function<void(std::int64_t time)> done);

// Whether the name contains no folder. Check each name that a player has typed or a server has sent.
bool isFileName(const std::string& name);

}  // namespace CloudStorage
