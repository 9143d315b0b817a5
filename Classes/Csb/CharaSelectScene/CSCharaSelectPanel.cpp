#include "Csb/CharaSelectScene/CSCharaSelectPanel.h"
#include "Csb/Common/Game/CSSpEffect.h"
#include "GameManager.h"
#include "Service/Dungeon/DungeonService.h"

using namespace engine;

void CSCharaSelectPanel::onTapPanel(TouchPhase phase) {
    Vec2 finger = need<Widget>(getCsb(), "angle/all/collision")->touchLocation();
    notify(onTouched, phase, finger);
}

// Shows what the traveller adds to the party's strength in the dungeon of this event.
void CSCharaSelectPanel::setSpEffect(int eventId) {
    if (_effect) _effect->removeFromParent();
    auto* effect = make<CSSpEffect>(dungeon()->getPartyBonusParameter(eventId, getType()));
    // The bonus stands in the card's lower right corner. Positions count from the middle of the card.
    constexpr float inset = 16;
    const Size card = grid.panel, text = effect->getTextSize();
    const float x = (card.width - text.width) / 2 - inset;
    const float y = (text.height - card.height) / 2 + inset;
    effect->setPosition({x, y});
    addChild(effect);
    _effect = effect;
}
