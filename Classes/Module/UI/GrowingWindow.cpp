#include "Module/UI/GrowingWindow.h"
#include "engine/scene/Node.h"

void changeWindowHeight(engine::Node* window, float change, const std::set<std::string>& bottomNodes) {
    window->setSize({window->size().width, window->size().height + change});
    for (auto& child : window->children()) {
        const bool isAtBottom = child->name() == "under_item" || bottomNodes.contains(child->name());
        if (!isAtBottom) child->setY(child->position().y + change);
    }
}
