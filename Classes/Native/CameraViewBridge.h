#pragma once
#include "Native/Callback.h"
#include <string>
#include <vector>

// The device's own camera view, which poses characters over what the camera sees.
namespace NativeExt::CameraViewBridge {

// The picture files of one character, one for each pose.
struct PathList {
    int type;
    std::vector<std::string> paths;
};

// Returns false when the view cannot be started; `closed` is then never called.
bool createCamera(const std::string& message, const std::vector<PathList>& pictures, const std::string& imagePath,
                  Callback<int> closed);
void cbCameraView(int result);

}  // namespace NativeExt::CameraViewBridge
