#pragma once
#include <set>
#include <string>

namespace engine {
class Node;
}

// A `change` below 0 shrinks the window. The children named in `bottomNodes`, and the child "under_item", keep their
// distance from the window's lower edge. All others keep their distance from its upper edge.
void changeWindowHeight(engine::Node* window, float change, const std::set<std::string>& bottomNodes);
