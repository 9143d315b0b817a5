#pragma once
#include "Native/Callback.h"
#include <string>

namespace NativeExt::ShareNativeBridge {

void shareFacebookRun(const std::string& text, const std::string& imagePath);
void shareTwitterRun(const std::string& text, const std::string& imagePath);
void shareLineRun(const std::string& text, const std::string& imagePath);
void saveImageToPhotos(const std::string& imagePath);

// Call these before those that end in "Run". On other platforms, they ask the social network for permission; here, they
// call `agreed` at once, with true and the text to post.
using Agreed = Callback<bool, const std::string&>;
void shareFacebook(const std::string& text, const std::string& imagePath, const Agreed& agreed);  // ignores `text`
void shareTwitter(const std::string& text, const std::string& imagePath, const Agreed& agreed);
void shareLine(const std::string& text, const std::string& imagePath, const Agreed& agreed);

void setCallFunc(Callback<> shared);  // called once, when the player returns after a post
void cbShare();                       // called by the Java side

}  // namespace NativeExt::ShareNativeBridge
