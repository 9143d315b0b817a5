#pragma once
#include "engine/base/Geometry.h"
#include "engine/io/Http.h"
#include "engine/scene/Node.h"
#include <string>

namespace engine {
class Button;
}

namespace PWUtils::Util {

// Whether the answer arrived and says anything at all.
inline bool validateAPIResponse(const engine::HttpResponse& response) {
    return response.succeeded && !response.body.empty();
}

std::string createUUID();  // random, of version 4

// Shows a picture that the game itself has saved, in the middle of `frame` and as large as fits there.
void showPhoto(engine::Node* frame, const std::string& path);

// Saves an area of the screen into the writable folder, with these nodes alone, as JPEG or, see-through, as PNG.
void saveNodes(const std::vector<engine::Node*>& nodes, engine::Rect area, const std::string& file,
               std::function<void(bool ok, const std::string& path)> saved);

// Gives a button a picture that came as text, and keeps it under that name. False: the text is no picture.
bool createImgFromBase64(engine::Button* button, const std::string& base64, const std::string& frameName);

}  // namespace PWUtils::Util
