#pragma once
#include <set>
#include <string>

namespace engine {
class Node;
}

// Below 0, `change` makes the window lower. Most children keep their distance from the upper edge. Those in
// `bottomNodes`, and the child "under_item", keep their distance from the lower edge.
void changeWindowHeight(engine::Node* window, float change, const std::set<std::string>& bottomNodes);
