#pragma once
#include "engine/base/Geometry.h"
#include "engine/io/Http.h"
#include "engine/scene/Node.h"
#include <string>

namespace engine {
class Button;
}

namespace PWUtils::Util {

// Whether the request succeeded and the response has a body.
inline bool validateAPIResponse(const engine::HttpResponse& response) {
    return response.succeeded && !response.body.empty();
}

std::string createUUID();  // random, of version 4

// Shows a picture that the game itself has saved, in the middle of `frame` and as large as fits there.
void showPhoto(engine::Node* frame, const std::string& path);

// Draws only these nodes and saves an area of the screen to the writable folder, as JPEG or as transparent PNG.
void saveNodes(const std::vector<engine::Node*>& nodes, engine::Rect area, const std::string& file,
               std::function<void(bool ok, const std::string& path)> saved);

// Sets a button's picture from Base64 data, and caches it under `frameName`. Returns false when the data is not a
// picture.
bool createImgFromBase64(engine::Button* button, const std::string& base64, const std::string& frameName);

}  // namespace PWUtils::Util
