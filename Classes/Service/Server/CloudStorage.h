#pragma once
#include "engine/io/Files.h"
#include <functional>

// Files in cloud storage. The device handles only one request at a time, and may never answer; this queues the requests
// and guarantees each an answer.
namespace CloudStorage {

void upload(const std::string& folder, const std::string& name, const engine::Bytes& content,
            std::function<void(bool succeeded)> done);
// The file's upload time in seconds since 1970; 0 when it does not exist.
void askWhenStored(const std::string& folder, const std::string& name, std::function<void(std::int64_t time)> done);

// Whether an untrusted name is a plain file name, without a path.
bool isFileName(const std::string& name);

}  // namespace CloudStorage
