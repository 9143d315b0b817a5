#include "engine/scene/Layout.h"
#include "engine/io/Files.h"
#include "engine/scene/LayoutFile.h"

namespace engine {

namespace {

Node* build(const LayoutFile& file);

Node* build(const NodePlan& plan) {
    Node* node = plan.layout ? build(*plan.layout) : plan.make();
    node->setCascading(true);
    for (auto& set : plan.settings) set(*node);
    for (auto& child : plan.children) {
        Node* part = build(child);
        part->setPosition(part->position() +
                          Vec2{child.origin.x * node->size().width, child.origin.y * node->size().height});
        node->addChild(part);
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
    auto layout = layoutFile(file, "loadLayout");
    return layout ? build(*layout) : nullptr;
}

Timeline* loadTimeline(const std::string& file) {
    auto layout = layoutFile(file, "loadTimeline");
    if (!layout) layout = std::make_shared<LayoutFile>(LayoutFile{file, {}, 0, {}});
    return make<Timeline>(layout);
}

bool hasLayout(const std::string& file) { return fileExists(file); }
void forgetLayouts() { forgetLayoutFiles(); }

}  // namespace engine
