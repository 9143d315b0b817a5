#pragma once
#include "engine/scene/Node.h"
#include "engine/scene/Timeline.h"

namespace engine {

// A layout is an XML file that describes a screen or a part of one: nodes, nested layouts and named animations.
// content/layouts/README.md describes the format.

// Returns the root node; null if the file is missing or broken, which is logged once.
Node* loadLayout(const std::string& file);
// Run the timeline on the root node of this layout, or of another layout whose nodes have the same names. Never null: a
// missing file has no animations.
Timeline* loadTimeline(const std::string& file);
bool hasLayout(const std::string& file);
// Call this when newer layouts have been downloaded: each file is read only once.
void forgetLayouts();

}  // namespace engine
