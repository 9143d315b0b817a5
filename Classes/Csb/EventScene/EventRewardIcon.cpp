#include "Csb/EventScene/EventRewardIcon.h"

using namespace engine;

bool EventRewardIcon::init() {
    CSRewardItem::init();
    getDayLabel()->setVisible(false);
    return true;
}

void EventRewardIcon::setDTO(const MakeOverItemDTO& item) {
    CSRewardItem::setDTO(item);
    _newMark->setVisible(false);
    _inUseMark->setVisible(false);
}

void EventRewardIcon::setLimitedItemState() {
    constexpr const char* hopIntoView = "Get_in";
    playAnimation(hopIntoView);
}

void EventRewardIcon::updateCsbTree(Node* placeholder) {
    getCsb()->removeFromParent(/*stopActions=*/false);
    getCsb()->setPosition(placeholder->position());
    getCsb()->setScale(placeholder->scaleX());
    placeholder->parent()->addChild(getCsb());
    placeholder->removeFromParent();
}
