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

// Shows a photo that the game has saved in the middle of `frame`. It has a white border, and is as large as fits there.
void showPhoto(engine::Node* frame, const std::string& path);

// Draws these nodes, and saves an area of the result in the writable folder. A file name with ".png" makes a
// transparent picture, any other a JPEG.
void saveNodes(const std::vector<engine::Node*>& nodes, engine::Rect area, const std::string& file,
               std::function<void(bool ok, const std::string& path)> saved);

// Sets a picture that is encoded as Base64 as a button's picture. Keeps it as `frameName` for other nodes. Returns
// false when the data is no picture.
bool createImgFromBase64(engine::Button* button, const std::string& base64, const std::string& frameName);

}  // namespace PWUtils::Util
