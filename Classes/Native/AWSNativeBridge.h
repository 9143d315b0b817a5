#pragma once
#include "Native/Callback.h"
#include <string>

// The cloud storage for backups, and for the data of players who change to another device.
namespace NativeExt::AWSNativeBridge {

void uploadToS3(const std::string& folder, const std::string& name, const std::string& localPath);
void validateS3(const std::string& folder, const std::string& name);

void setAwsCallBack(Callback<int> uploaded);                        // gets the result of uploadToS3(): 0 is success
void setAwsValidateCallBack(Callback<bool, std::int64_t> checked);  // gets whether the file exists, and its upload time
void cbAws(int result);                                             // called by the Java side, as is the next
void cbAwsValidate(bool found, std::int64_t time);

}  // namespace NativeExt::AWSNativeBridge
