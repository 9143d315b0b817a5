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

std::string createUUID();  // a random one (version 4)

// Shows a photo that the game has saved, with a white border, in the middle of `frame` and as large as fits there.
void showPhoto(engine::Node* frame, const std::string& path);

// Saves an area of the screen as a JPEG, or as a transparent PNG, in the writable folder. Only these nodes are drawn.
void saveNodes(const std::vector<engine::Node*>& nodes, engine::Rect area, const std::string& file,
               std::function<void(bool ok, const std::string& path)> saved);

// Decodes a Base64 picture, caches it as `frameName`, and sets it as the button's picture. Returns false when the data
// is not a picture.
bool createImgFromBase64(engine::Button* button, const std::string& base64, const std::string& frameName);

}  // namespace PWUtils::Util
