#pragma once
#include "engine/scene/LayoutAnimation.h"
#include <memory>
#include <string>
#include <vector>

namespace engine {

struct LayoutFile;

struct NodePlan {
    NodeFactory make = nullptr;                // makes the node without its attributes and children
    std::shared_ptr<const LayoutFile> layout;  // for the root of a nested layout
    std::vector<Setting> settings;
    Vec2 origin;  // the point of the parent from which the node's position counts: {0.5, 0.5} is its middle
    std::vector<NodePlan> children;
};

// The content of a layout file, as a plan from which its nodes can be made any number of times.
struct LayoutFile {
    std::string name;
    NodePlan root;
    int nodeCount = 0;  // includes the nodes of nested layouts
    std::vector<Animation> animations;
};

// Null if the file is missing or broken. `referrer` is for the log.
std::shared_ptr<const LayoutFile> readLayoutFile(const std::string& file, const std::string& referrer);
void forgetLayoutFiles();

}  // namespace engine
