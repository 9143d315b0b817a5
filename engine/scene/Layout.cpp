#include "engine/scene/Layout.h"
#include "engine/io/Files.h"
#include "engine/scene/LayoutFile.h"

namespace engine {

namespace {

Node* build(const LayoutFile& file);

// Creates the node that the plan describes, with its settings and all its children. With `plan.layout`, the node is the
// root of another layout, which is built first.
Node* build(const NodePlan& plan) {
    Node* node = plan.layout ? build(*plan.layout) : plan.make();
    node->setCascading(true);  // so that the children fade out together with the node
    for (const Setting& setting : plan.settings) setting(*node);
    for (const NodePlan& childPlan : plan.children) {
        Node* child = build(childPlan);
        // The child's position is relative to `origin`, a point of the parent: its bottom left corner, or for example
        // its middle.
        const Vec2 origin{childPlan.origin.x * node->size().width, childPlan.origin.y * node->size().height};
        child->setPosition(origin + child->position());
        node->addChild(child);
    }
    return node;
}

Node* build(const LayoutFile& file) {
    Node* root = build(file.root);
    if (root->name().empty()) root->setName(file.name);
    return root;
}

}  // namespace

Node* loadLayout(const std::string& file) {
    auto layout = readLayoutFile(file, /*referrer=*/"loadLayout");
    return layout ? build(*layout) : nullptr;
}

// Returns a timeline, which can play the layout's animations. Never returns null: if the file is missing, the timeline
// has no animations.
Timeline* loadTimeline(const std::string& file) {
    auto layout = readLayoutFile(file, /*referrer=*/"loadTimeline");
    if (layout) return make<Timeline>(layout);
    auto withoutAnimations = std::make_shared<LayoutFile>();
    withoutAnimations->name = file;
    return make<Timeline>(withoutAnimations);
}

bool hasLayout(const std::string& file) { return fileExists(file); }
void forgetLayouts() { forgetLayoutFiles(); }

}  // namespace engine
