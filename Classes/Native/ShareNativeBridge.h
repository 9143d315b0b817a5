#pragma once
#include "Native/Callback.h"
#include <string>

// Posts a text and a picture to a social network, or keeps a picture in the device's photo library.
namespace NativeExt::ShareNativeBridge {

void shareFacebookRun(const std::string& text, const std::string& imagePath);
void shareTwitterRun(const std::string& text, const std::string& imagePath);
void shareLineRun(const std::string& text, const std::string& imagePath);
void saveImageToPhotos(const std::string& imagePath);

// Other platforms ask the network for permission through these. This one needs none, and agrees at once.
using Agreed = Callback<bool, const std::string&>;
void shareFacebook(const std::string& text, const std::string& imagePath, const Agreed& agreed);  // without the text
void shareTwitter(const std::string& text, const std::string& imagePath, const Agreed& agreed);
void shareLine(const std::string& text, const std::string& imagePath, const Agreed& agreed);

// Runs once, when the player is back from sharing.
void setCallFunc(Callback<> shared);
void cbShare();

}  // namespace NativeExt::ShareNativeBridge
