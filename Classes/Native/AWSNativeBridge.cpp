#include "Native/AWSNativeBridge.h"
#include "engine/platform/Java.h"

using engine::askJava;

namespace NativeExt::AWSNativeBridge {

static Callback<int> whenUploaded;
static Callback<bool, std::int64_t> whenChecked;

void uploadToS3(const std::string& folder, const std::string& name, const std::string& localPath) {
    askJava("uploadToS3", {folder, name, localPath}, [] { cbAws(1); });
}
void validateS3(const std::string& folder, const std::string& name) {
    askJava("validateS3", {folder, name}, [] { cbAwsValidate(false, 0); });
}

void setAwsCallBack(Callback<int> uploaded) { whenUploaded = std::move(uploaded); }
void setAwsValidateCallBack(Callback<bool, std::int64_t> checked) { whenChecked = std::move(checked); }
void cbAws(int result) { runAndKeep(whenUploaded, result); }
void cbAwsValidate(bool found, std::int64_t time) { runAndKeep(whenChecked, found, time); }

}  // namespace NativeExt::AWSNativeBridge
