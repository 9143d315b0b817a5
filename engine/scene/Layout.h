#pragma once
#include "engine/scene/Node.h"
#include "engine/scene/Timeline.h"

namespace engine {

// A screen, or a part of one, written by hand as a small XML file: nodes, nested layouts and named animations.
// content/layouts/README.md tells how. The file is parsed once and built many times; the sprite sheets it names are
// loaded with it.

// A new tree of that layout, standing still. Null when the file is missing or broken, which is logged once.
Node* loadLayout(const std::string& file);
// The animations of that layout, to run on its tree or on any other with the same names. A missing file gives one
// without animations.
Timeline* loadTimeline(const std::string& file);
bool hasLayout(const std::string& file);
// Forgets the parsed files; the next load reads them again. For newly downloaded ones.
void forgetLayouts();

}  // namespace engine
