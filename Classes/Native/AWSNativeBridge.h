#pragma once
#include "Native/Callback.h"
#include <string>

// The cloud storage for backups, and for the saved games of players who move to another device.
namespace NativeExt::AWSNativeBridge {

void uploadToS3(const std::string& folder, const std::string& name, const std::string& localPath);
void validateS3(const std::string& folder, const std::string& name);

void setAwsCallBack(Callback<int> uploaded);  // 0: success
// The answer to validateS3(): whether the file exists, and when it was uploaded.
void setAwsValidateCallBack(Callback<bool, std::int64_t> checked);
// Called by the Java side.
void cbAws(int result);
void cbAwsValidate(bool found, std::int64_t time);

}  // namespace NativeExt::AWSNativeBridge
