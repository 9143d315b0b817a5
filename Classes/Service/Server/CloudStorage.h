#pragma once
#include "engine/io/Files.h"
#include <functional>

// Files in cloud storage. The phone can carry out only one request at a time, so requests wait here for each other. If
// the phone does not answer within a minute, the request counts as failed. The phone does not say which request it
// answers, so an answer after that minute may be taken for the answer to the next request of the same kind.
namespace CloudStorage {

// `done` gets false if the upload fails, or if isFileName() rejects the name.
void upload(const std::string& folder, const std::string& name, const engine::Bytes& content,
            std::function<void(bool succeeded)> done);
// `done` gets the time in seconds since 1970, or 0 if the cloud storage does not have the file, or does not answer.
void requestUploadTime(const std::string& folder, const std::string& name, std::function<void(std::int64_t time)> done);

// Whether it is a plain name, without a folder. Check each name that a player has typed or a server has sent.
bool isFileName(const std::string& name);

}  // namespace CloudStorage
