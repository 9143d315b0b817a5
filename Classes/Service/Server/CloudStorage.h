#pragma once
#include "engine/io/Files.h"
#include <functional>

// Files in the cloud. The device can only do one thing there at a time, and may never answer; here each request gets
// its turn and its answer.
namespace CloudStorage {

void upload(const std::string& folder, const std::string& name, const engine::Bytes& content,
            std::function<void(bool succeeded)> done);
// In seconds since 1970; 0 when it is not there.
void askWhenStored(const std::string& folder, const std::string& name, std::function<void(long time)> done);

// Whether a name that came from outside names one file.
bool isFileName(const std::string& name);

}  // namespace CloudStorage
