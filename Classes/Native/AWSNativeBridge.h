#pragma once
#include "Native/Callback.h"
#include <string>

// Uploads files to the cloud storage: backups, and the saved games of players who move to another device.
namespace NativeExt::AWSNativeBridge {

void uploadToS3(const std::string& folder, const std::string& name, const std::string& localPath);
void validateS3(const std::string& folder, const std::string& name);  // asks whether the file exists in the storage

void setAwsCallBack(Callback<int> uploaded);  // the result of uploadToS3(); 0: success
// The answer to validateS3(): whether the file exists, and when it was uploaded.
void setAwsValidateCallBack(Callback<bool, std::int64_t> checked);
// The Java side calls these two functions, with the results.
void cbAws(int result);
void cbAwsValidate(bool found, std::int64_t time);

}  // namespace NativeExt::AWSNativeBridge
