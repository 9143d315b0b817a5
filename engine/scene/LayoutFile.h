#pragma once
#include "engine/scene/LayoutAnimation.h"
#include <memory>
#include <string>
#include <vector>

namespace engine {

struct LayoutFile;

// The recipe for building one node of a layout.
struct NodePlan {
    NodeFactory make = nullptr;
    std::shared_ptr<const LayoutFile> layout;  // set when this node is a nested layout
    std::vector<Setting> settings;
    Vec2 origin;  // the point from which its position counts, as shares of the parent's size
    std::vector<NodePlan> children;
};

// A layout file, ready to be built and played as often as needed.
struct LayoutFile {
    std::string name;
    NodePlan root;
    int nodes = 0;  // the number of nodes, including those of nested layouts
    std::vector<Animation> animations;
};

// The parsed file, from the cache. A missing or broken file gives null and is logged once with `referrer`, the place
// that refers to it.
std::shared_ptr<const LayoutFile> layoutFile(const std::string& file, const std::string& referrer);
void clearLayoutFiles();

}  // namespace engine
