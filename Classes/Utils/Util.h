#pragma once
#include "engine/base/Geometry.h"
#include "engine/io/Http.h"
#include "engine/scene/Node.h"
#include <string>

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

// Draws everything below the node, but not the node itself, with an outline or in grey. Outlines are left out on the
// player's low-load setting.
void applyOutlineShaderToChildren(engine::Node* node, engine::Color color, float radius, bool knockout);
void applyGrayShaderToChildren(engine::Node* node, engine::Color color);

}  // namespace PWUtils::Util
