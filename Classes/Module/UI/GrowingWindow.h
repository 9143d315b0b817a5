#pragma once
#include <set>
#include <string>

namespace engine {
class Node;
}

// Below 0, `change` makes the window lower. The children in `bottomNodes`, and "under_item", keep their distance from
// the lower edge, all others that from the upper one.
void changeWindowHeight(engine::Node* window, float change, const std::set<std::string>& bottomNodes);
