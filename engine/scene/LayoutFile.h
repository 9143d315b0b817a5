#pragma once
#include "engine/scene/LayoutAnimation.h"
#include <memory>
#include <string>
#include <vector>

namespace engine {

struct LayoutFile;

// How to build one node of a layout, with its children.
struct NodePlan {
    NodeFactory make = nullptr;
    std::shared_ptr<const LayoutFile> layout;  // not null if the node is the root of a nested layout
    std::vector<Setting> settings;
    Vec2 origin;  // where the node's position {0, 0} is in the parent: {0.5, 0.5} is the middle
    std::vector<NodePlan> children;
};

// What has been read from a layout file. Its nodes can be built, and its animations be played, as often as needed.
struct LayoutFile {
    std::string name;
    NodePlan root;
    int nodes = 0;  // the number of nodes, including those of nested layouts
    std::vector<Animation> animations;
};

// Reads a layout file, which is kept for the next call. Returns null if the file is missing or broken; the logged error
// names `referrer`, the place where the file was mentioned.
std::shared_ptr<const LayoutFile> layoutFile(const std::string& file, const std::string& referrer);
void clearLayoutFiles();

}  // namespace engine
