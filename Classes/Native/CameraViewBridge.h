#pragma once
#include "Native/Callback.h"
#include <string>
#include <vector>

// The device's own camera view, which poses characters over what the camera sees.
namespace NativeExt::CameraViewBridge {

struct PathList {
    int type;
    std::vector<std::string> paths;
};

// False when the view cannot be started; `closed` then never comes.
bool createCamera(const std::string& message, const std::vector<PathList>& pictures, const std::string& imagePath,
                  Callback<int> closed);
void cbCameraView(int result);

}  // namespace NativeExt::CameraViewBridge
