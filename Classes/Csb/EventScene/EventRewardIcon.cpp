#include "Csb/EventScene/EventRewardIcon.h"
#include "SoundManager.h"
#include "Sounds.h"
#include "engine/ui/Text.h"

using namespace engine;

bool EventRewardIcon::init() {
    CSMakeOverItem::init();
    for (const char* count : {"node_interior_Text/Text_01", "node_interior_Text/Text_X"})
        need<Text>(getAll(), count)->setTextColor({255, 252, 0});
    _overlay = make<SimpleCsb>("login_GET.csb");
    need(_overlay->getCsb(), "Day_BG")->setVisible(false);
    getCsb()->addChild(_overlay);
    return true;
}

// A prize is shown the same way whether or not the player owns the item.
void EventRewardIcon::setDTO(const MakeOverItemDTO& item) {
    CSMakeOverItem::setDTO(item);
    _new->setVisible(false);
    _placement->setVisible(false);
}

void EventRewardIcon::setLimitedItemState() {
    constexpr const char* ofTheCell = "Get_in";
    playAnimation(ofTheCell);
}

void EventRewardIcon::playGetAnimation(Ended ended) {
    sounds()->playEffect(Sound::stamp);
    _overlay->playAnimation("in", false, std::move(ended));
}

void EventRewardIcon::updateCsbTree(Node* place) {
    getCsb()->removeFromParent(false);
    getCsb()->setPosition(place->position());
    getCsb()->setScale(place->scaleX());
    place->parent()->addChild(getCsb());
    place->removeFromParent();
}
