#pragma once
#include "Native/Callback.h"
#include <string>

// Posts a text and a picture to a social network, or keeps a picture in the device's photo library.
namespace NativeExt::ShareNativeBridge {

void shareFacebookRun(const std::string& text, const std::string& imagePath);
void shareTwitterRun(const std::string& text, const std::string& imagePath);
void shareLineRun(const std::string& text, const std::string& imagePath);
void saveImageToPhotos(const std::string& imagePath);

// Runs once, when the player is back from sharing.
void setCallFunc(Callback<> shared);
void cbShare();

}  // namespace NativeExt::ShareNativeBridge
