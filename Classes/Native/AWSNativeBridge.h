#pragma once
#include "Native/Callback.h"
#include <string>

// The cloud storage that holds backups and migrating players' data.
namespace NativeExt::AWSNativeBridge {

void uploadToS3(const std::string& folder, const std::string& name, const std::string& localPath);
void validateS3(const std::string& folder, const std::string& name);

void setAwsCallBack(Callback<int> uploaded);                        // 0 is success
void setAwsValidateCallBack(Callback<bool, std::int64_t> checked);  // whether the file exists, and its upload time
void cbAws(int result);
void cbAwsValidate(bool found, std::int64_t time);

}  // namespace NativeExt::AWSNativeBridge
