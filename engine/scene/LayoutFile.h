#pragma once
#include "engine/scene/LayoutAnimation.h"
#include <memory>
#include <string>
#include <vector>

namespace engine {

struct LayoutFile;

// How to build one node of a layout, with its children.
struct NodePlan {
    NodeFactory make = nullptr;                // creates the node, without attributes and children
    std::shared_ptr<const LayoutFile> layout;  // not null if the node is the root of a nested layout
    std::vector<Setting> settings;
    Vec2 origin;  // the point of the parent from which the node's position counts: {0.5, 0.5} is its middle
    std::vector<NodePlan> children;
};

// The content of a layout file. Its nodes can be built, and its animations be played, as often as needed.
struct LayoutFile {
    std::string name;
    NodePlan root;
    int nodeCount = 0;  // includes the nodes of nested layouts
    std::vector<Animation> animations;
};

// Reads a layout file at the first call, and keeps its content for later calls. Returns null if the file is missing or
// broken. `referrer` is the file and line that mention the layout file; the logged error names them.
std::shared_ptr<const LayoutFile> readLayoutFile(const std::string& file, const std::string& referrer);
void forgetLayoutFiles();  // makes readLayoutFile() read each file again

}  // namespace engine
