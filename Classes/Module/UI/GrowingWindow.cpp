#include "Module/UI/GrowingWindow.h"
#include "engine/scene/Node.h"

void growWindow(engine::Node* window, float growth, const std::set<std::string>& foot) {
    window->setSize({window->size().width, window->size().height + growth});
    for (auto& part : window->children())
        if (part->name() != "under_item" && !foot.contains(part->name())) part->setY(part->position().y + growth);
}
