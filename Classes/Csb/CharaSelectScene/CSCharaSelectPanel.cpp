#include "Csb/CharaSelectScene/CSCharaSelectPanel.h"
#include "Csb/Common/Game/CSSpEffect.h"
#include "GameManager.h"
#include "Service/Dungeon/DungeonService.h"

using namespace engine;

void CSCharaSelectPanel::onTapPanel(TouchPhase phase) {
    Vec2 finger = need<Widget>(getCsb(), "angle/all/collision")->touchLocation();
    notify(onTouched, phase, finger);
}

// In an event's dungeon, some clothes make the party stronger. The card shows by how much.
void CSCharaSelectPanel::setSpEffect(int eventId) {
    if (_bonusLabel) _bonusLabel->removeFromParent();
    auto* label = make<CSSpEffect>(dungeon()->getPartyBonusParameter(eventId, getType()));
    constexpr float inset = 16;
    const Size card = grid.cardSize, text = label->getTextSize();
    // The label's position is the centre of its text, relative to the centre of the card.
    const float rightEdge = card.width / 2, lowerEdge = -card.height / 2;
    label->setPosition({rightEdge - inset - text.width / 2, lowerEdge + inset + text.height / 2});
    addChild(label);
    _bonusLabel = label;
}
