#pragma once
#include <set>
#include <string>

namespace engine {
class Node;
}

// Makes a popup's window higher, or lower if `growth` is negative. Most of its children keep their distance from the
// upper edge. The children whose names are in `bottomNodes`, and the child "under_item", keep their distance from the
// lower edge.
void growWindow(engine::Node* window, float growth, const std::set<std::string>& bottomNodes);
