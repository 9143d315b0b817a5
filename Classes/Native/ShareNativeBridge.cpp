#include "Native/ShareNativeBridge.h"
#include "engine/platform/Java.h"

using engine::askJava;

namespace NativeExt::ShareNativeBridge {

static Callback<> onShared;

void shareFacebookRun(const std::string& text, const std::string& imagePath) {
    askJava("onShareFacebook", {text, imagePath}, cbShare);
}
void shareTwitterRun(const std::string& text, const std::string& imagePath) {
    askJava("onShareTwitter", {text, imagePath}, cbShare);
}
void shareLineRun(const std::string& text, const std::string& imagePath) {
    askJava("onShareLine", {text, imagePath}, cbShare);
}
void saveImageToPhotos(const std::string& imagePath) { engine::javaCall("onSaveImageToPhotos", imagePath); }

void shareFacebook(const std::string&, const std::string&, const Agreed& agreed) { runAndKeep(agreed, true, ""); }
void shareTwitter(const std::string& text, const std::string&, const Agreed& agreed) { runAndKeep(agreed, true, text); }
void shareLine(const std::string& text, const std::string&, const Agreed& agreed) { runAndKeep(agreed, true, text); }

void setCallFunc(Callback<> shared) { onShared = std::move(shared); }
void cbShare() { runOnce(onShared); }

}  // namespace NativeExt::ShareNativeBridge
