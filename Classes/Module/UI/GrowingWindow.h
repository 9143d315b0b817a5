#pragma once
#include <set>
#include <string>

namespace engine {
class Node;
}

// Makes a popup's window higher, or lower if `change` is negative. Most of its children keep their distance from the
// upper edge. The children whose names are in `bottomNodes`, and the child "under_item", keep their distance from the
// lower edge.
void changeWindowHeight(engine::Node* window, float change, const std::set<std::string>& bottomNodes);
