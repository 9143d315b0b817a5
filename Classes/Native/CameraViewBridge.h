#pragma once
#include "Native/Callback.h"
#include <string>
#include <vector>

// The device's camera view, which adds characters to the player's photos.
namespace NativeExt::CameraViewBridge {

// A character's picture files, one for each pose.
struct PathList {
    int type;
    std::vector<std::string> paths;
};

// false: the view cannot be opened, and `closed` is never called.
bool createCamera(const std::string& message, const std::vector<PathList>& pictures, const std::string& imagePath,
                  Callback<int> closed);
void cbCameraView(int result);  // called by the Java side

}  // namespace NativeExt::CameraViewBridge
