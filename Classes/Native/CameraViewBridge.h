#pragma once
#include "Native/Callback.h"
#include <string>
#include <vector>

// The device's camera view, where the player takes photos with characters in them.
namespace NativeExt::CameraViewBridge {

// The picture files of one character, one for each pose.
struct PathList {
    int type;
    std::vector<std::string> paths;
};

// Returns false if the view cannot be opened: then `closed` is never called.
bool createCamera(const std::string& message, const std::vector<PathList>& pictures, const std::string& imagePath,
                  Callback<int> closed);
void cbCameraView(int result);  // called by the Java side when the view has closed

}  // namespace NativeExt::CameraViewBridge
