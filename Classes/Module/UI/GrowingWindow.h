#pragma once
#include <set>
#include <string>

namespace engine {
class Node;
}

// Makes a popup's window higher by `growth`, or lower if that is negative. The children named in `bottomNodes`, and
// "under_item", keep their distance from the lower edge; all others keep theirs from the upper edge.
void growWindow(engine::Node* window, float growth, const std::set<std::string>& bottomNodes);
