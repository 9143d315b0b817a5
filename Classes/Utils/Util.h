#pragma once
#include "engine/base/Geometry.h"
#include "engine/io/Http.h"
#include "engine/scene/Node.h"
#include <string>

namespace engine {
class Button;
}

namespace PWUtils::Util {

inline bool validateAPIResponse(const engine::HttpResponse& response) {
    return response.succeeded && !response.body.empty();
}

std::string createUUID();

// Shows the photo in the middle of `frame`, with a white border, and as large as fits there.
void showPhoto(engine::Node* frame, const std::string& path);

// Saves what is inside `area` of the screen in the writable folder, with these nodes alone. ".png" makes a transparent
// picture, any other name a JPEG.
void saveNodes(const std::vector<engine::Node*>& nodes, engine::Rect area, const std::string& file,
               std::function<void(bool isSaved, const std::string& path)> saved);

// Other nodes can then use the picture under the name `frameName`. False if the data is no picture.
bool createImgFromBase64(engine::Button* button, const std::string& base64, const std::string& frameName);

}  // namespace PWUtils::Util
