#pragma once
#include "engine/scene/LayoutAnimation.h"
#include <memory>
#include <string>
#include <vector>

namespace engine {

struct LayoutFile;

// How one node of a layout is made.
struct NodePlan {
    Node* (*make)() = nullptr;
    std::shared_ptr<const LayoutFile> layout;  // a whole one that stands here
    std::vector<Setting> settings;
    std::vector<NodePlan> children;
};

// A layout file, ready to be built and played as often as needed.
struct LayoutFile {
    std::string name;
    NodePlan root;
    int nodes = 0;  // with those of the layouts that stand in it
    std::vector<Animation> animations;
};

// The file of that name, read once. Null when it is missing or broken; that is logged once. `asker` is who names it.
std::shared_ptr<const LayoutFile> layoutFile(const std::string& file, const std::string& asker);
void forgetLayoutFiles();

}  // namespace engine
