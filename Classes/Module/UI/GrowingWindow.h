#pragma once
#include <set>
#include <string>

namespace engine {
class Node;
}

// Makes the window of a popup higher to fit its content, or lower. What is named, and a node "under_item", stands at
// its foot and stays there; all the rest moves with the upper edge.
void growWindow(engine::Node* window, float growth, const std::set<std::string>& foot);
