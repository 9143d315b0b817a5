#include "engine/scene/Layout.h"
#include "engine/io/Files.h"
#include "engine/scene/LayoutFile.h"

namespace engine {

namespace {

Node* build(const LayoutFile& file);

// Makes a node of a layout, with everything in it. If the plan has a `layout`, the node is the root of another layout,
// such as a button that many screens share.
Node* build(const NodePlan& plan) {
    Node* node = plan.layout ? build(*plan.layout) : plan.make();
    node->setCascading(true);  // so that the children fade out together with the node
    for (const Setting& setting : plan.settings) setting(*node);
    for (const NodePlan& childPlan : plan.children) {
        Node* child = build(childPlan);
        // So far, the child's position only tells how far it is from its origin. This is a point of the parent, such as
        // its bottom left corner, {0, 0}, or its middle, {0.5, 0.5}.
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
