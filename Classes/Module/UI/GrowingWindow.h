#pragma once
#include <set>
#include <string>

namespace engine {
class Node;
}

// Changes the height of a popup's window to fit its content. The nodes named in `foot`, and "under_item", stay at the
// bottom; all others move with the upper edge.
void growWindow(engine::Node* window, float growth, const std::set<std::string>& foot);
