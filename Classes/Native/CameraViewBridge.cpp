#include "Native/CameraViewBridge.h"
#include "engine/platform/Java.h"
#include <picojson.h>

namespace NativeExt::CameraViewBridge {

static Callback<int> onClosed;

// {"list": [{"pathList": ["...png", ...], "type": 0}, ...]}
static std::string toJson(const std::vector<PathList>& pictures) {
    picojson::array list;
    for (const PathList& group : pictures) {
        picojson::array paths(group.paths.begin(), group.paths.end());
        list.emplace_back(picojson::object{{"pathList", picojson::value(paths)},
                                           {"type", picojson::value(static_cast<double>(group.type))}});
    }
    return picojson::value(picojson::object{{"list", picojson::value(list)}}).serialize();
}

bool createCamera(const std::string& message, const std::vector<PathList>& pictures, const std::string& imagePath,
                  Callback<int> closed) {
    onClosed = std::move(closed);
    return engine::tryJava("onCreateCamera", {message, toJson(pictures), imagePath});
}

void cbCameraView(int result) { runAndKeep(onClosed, result); }

}  // namespace NativeExt::CameraViewBridge
