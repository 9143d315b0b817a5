#include "Csb/EventScene/EventRewardIcon.h"

using namespace engine;

bool EventRewardIcon::init() {
    CSRewardItem::init();
    getDayLabel()->setVisible(false);
    return true;
}

// Shows the item without the marks "new" and "in use", which it may have in other lists.
void EventRewardIcon::setDTO(const MakeOverItemDTO& item) {
    CSRewardItem::setDTO(item);
    _newMark->setVisible(false);
    _inUseMark->setVisible(false);
}

void EventRewardIcon::setLimitedItemState() {
    constexpr const char* hopIntoView = "Get_in";
    playAnimation(hopIntoView);
}

// Puts this icon's nodes in the place of `placeholder`, a node of another layout, and removes that node.
void EventRewardIcon::updateCsbTree(Node* placeholder) {
    getCsb()->removeFromParent(/*stopActions=*/false);
    getCsb()->setPosition(placeholder->position());
    getCsb()->setScale(placeholder->scaleX());
    placeholder->parent()->addChild(getCsb());
    placeholder->removeFromParent();
}
