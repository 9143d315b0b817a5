#include "Native/ShareNativeBridge.h"
#include "engine/platform/Java.h"

using engine::javaCall;

namespace NativeExt::ShareNativeBridge {

static Callback<> whenShared;

void shareFacebookRun(const std::string& text, const std::string& imagePath) {
    javaCall("onShareFacebook", text, imagePath);
}
void shareTwitterRun(const std::string& text, const std::string& imagePath) {
    javaCall("onShareTwitter", text, imagePath);
}
void shareLineRun(const std::string& text, const std::string& imagePath) { javaCall("onShareLine", text, imagePath); }
void saveImageToPhotos(const std::string& imagePath) { javaCall("onSaveImageToPhotos", imagePath); }

void shareFacebook(const std::string&, const std::string&, const Agreed& agreed) { runAndKeep(agreed, true, ""); }
void shareTwitter(const std::string& text, const std::string&, const Agreed& agreed) { runAndKeep(agreed, true, text); }
void shareLine(const std::string& text, const std::string&, const Agreed& agreed) { runAndKeep(agreed, true, text); }

void setCallFunc(Callback<> shared) { whenShared = std::move(shared); }
void cbShare() { runOnce(whenShared); }

}  // namespace NativeExt::ShareNativeBridge
