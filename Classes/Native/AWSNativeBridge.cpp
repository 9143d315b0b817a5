#include "Native/AWSNativeBridge.h"
#include "engine/platform/Java.h"

using engine::askJava;

namespace NativeExt::AWSNativeBridge {

static constexpr int failed = 1;

static Callback<int> onUploaded;
static Callback<bool, std::int64_t> onChecked;

void uploadToS3(const std::string& folder, const std::string& name, const std::string& localPath) {
    askJava("uploadToS3", {folder, name, localPath}, [] { cbAws(failed); });
}
void validateS3(const std::string& folder, const std::string& name) {
    askJava("validateS3", {folder, name}, [] { cbAwsValidate(false, 0); });
}

void setAwsCallBack(Callback<int> uploaded) { onUploaded = std::move(uploaded); }
void setAwsValidateCallBack(Callback<bool, std::int64_t> checked) { onChecked = std::move(checked); }
void cbAws(int result) { runAndKeep(onUploaded, result); }
void cbAwsValidate(bool found, std::int64_t time) { runAndKeep(onChecked, found, time); }

}  // namespace NativeExt::AWSNativeBridge
