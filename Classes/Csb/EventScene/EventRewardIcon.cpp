#include "Csb/EventScene/EventRewardIcon.h"

using namespace engine;

bool EventRewardIcon::init() {
    CSRewardItem::init();
    getDay()->setVisible(false);
    return true;
}

// A prize is shown the same way whether or not the player owns the item.
void EventRewardIcon::setDTO(const MakeOverItemDTO& item) {
    CSRewardItem::setDTO(item);
    _new->setVisible(false);
    _placement->setVisible(false);
}

void EventRewardIcon::setLimitedItemState() {
    constexpr const char* ofTheCell = "Get_in";
    playAnimation(ofTheCell);
}

void EventRewardIcon::updateCsbTree(Node* place) {
    getCsb()->removeFromParent(false);
    getCsb()->setPosition(place->position());
    getCsb()->setScale(place->scaleX());
    place->parent()->addChild(getCsb());
    place->removeFromParent();
}
