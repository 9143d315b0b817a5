#pragma once
#include "engine/scene/Node.h"
#include "engine/scene/Timeline.h"

namespace engine {

// A layout is a screen, or a part of one, written by hand as a small XML file: nodes, nested layouts and named
// animations. content/layouts/README.md describes the format. A file is parsed once and built many times; the sprite
// sheets that it names are loaded with it.

// Builds a new node tree from the layout, with no animation running. A missing or broken file is logged once and gives
// null.
Node* loadLayout(const std::string& file);
// The layout's animations, to run on its tree or on any other with the same node names. A missing file gives an empty
// timeline.
Timeline* loadTimeline(const std::string& file);
bool hasLayout(const std::string& file);
// Clears the cache of parsed layouts, so that newly downloaded files are read.
void forgetLayouts();

}  // namespace engine
