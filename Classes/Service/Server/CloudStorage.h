#pragma once
#include "engine/io/Files.h"
#include <functional>

// Files in cloud storage. The phone can carry out only one request at a time, so requests wait here for each other. If
// the phone does not answer within a minute, the request counts as failed. The phone does not say which request it
// answers, so an answer after that minute may be taken for the answer to the next request of the same kind.
namespace CloudStorage {

// Uploads the content as a file. `done` gets false if this has failed.
void upload(const std::string& folder, const std::string& name, const engine::Bytes& content,
            std::function<void(bool succeeded)> done);
// Asks when a file was uploaded. `done` gets the time in seconds since 1970, or 0 if the file does not exist.
void requestUploadTime(const std::string& folder, const std::string& name, std::function<void(std::int64_t time)> done);

// Whether the name is a plain file name, without a folder. Check each name that a player has typed or a server has
// sent.
bool isFileName(const std::string& name);

}  // namespace CloudStorage
