#include "Csb/CharaSelectScene/CSParty.h"
#include "Csb/Common/Party/CharaGrid.h"
#include "engine/scene/Action.h"
#include <algorithm>

using namespace engine;

static constexpr const CharaGrid& grid = CSCharaSelectPanel::grid;
static constexpr int zOfDraggedCard = 6;  // the other cards have 0 to 5

CSParty::CSParty(std::vector<PartyOrder::Member> members, bool touchEndsRest)
    : _order(std::move(members)), _touchEndsRest(touchEndsRest), _selectedChara(_order.charaAt(0)) {}

bool CSParty::init() {
    for (int index = 0; index < _order.size(); ++index) {
        auto* panel = make<CSCharaSelectPanel>(index, _order.charaAt(index), getCardState(index));
        panel->onTouched = [this, panel](TouchPhase phase, Vec2 finger) { onTouch(panel, phase, finger); };
        _cards.push_back(panel);
        addChild(panel, index);
    }
    return true;
}

CSCharaPanel::State CSParty::getCardState(int index) const {
    if (!_order.isActive(index)) return CSCharaPanel::State::Paused;
    const bool isSelected = _order.charaAt(index) == _selectedChara;
    return isSelected ? CSCharaPanel::State::Selected : CSCharaPanel::State::Unselected;
}

void CSParty::onTouch(CSCharaSelectPanel* panel, TouchPhase phase, Vec2 finger) {
    if (phase == TouchPhase::Began) {
        if (isIdle()) pickUpCard(panel);
        return;
    }
    const bool isOtherCard = panel != _draggedCard;
    if (isOtherCard) return;  // touched by a second finger
    if (phase == TouchPhase::Moved)
        dragCard(finger);
    else
        releaseCard();
}

// Called when a finger touches a card, even if the card is then not dragged.
void CSParty::pickUpCard(CSCharaSelectPanel* panel) {
    const int index = _order.indexOf(panel->getType());
    const bool isResting = !_order.isActive(index);
    if (isResting && !_touchEndsRest) return;  // during a trip, nobody can come back from a rest
    if (isResting) _order.endRest(index);
    _draggedCard = panel;
    _selectedChara = panel->getType();
    panel->stopAllActions();  // the card may still be sliding to its place
    panel->setZ(zOfDraggedCard);
    arrangeCards();
    notify(onCardTouched);
}

// The card follows the finger. As soon as it is nearer to another place in the party, the other cards make room there.
void CSParty::dragCard(Vec2 finger) {
    Vec2 position = fromWorld(finger);
    position.y = std::clamp(position.y, 0.f, grid.area.height);
    _draggedCard->setPosition(position);

    const int oldIndex = _order.indexOf(_draggedCard->getType());
    const int nearestIndex = grid.getNearestCard(position, _order.size());
    const int newIndex = _order.move(oldIndex, nearestIndex);  // never behind a resting character
    if (newIndex != oldIndex) arrangeCards();
}

void CSParty::releaseCard() {
    _draggedCard = nullptr;
    arrangeCards();
    notify(onCardReleased);
}

bool CSParty::isReordered() const {
    for (int index = 0; index < _order.size(); ++index)
        if (_cards[index]->getType() != _order.charaAt(index)) return true;
    return false;
}

void CSParty::sendSelectedToRest() {
    if (!isIdle()) return;
    _order.sendToRest(_order.indexOf(_selectedChara));
    _selectedChara = _order.charaAt(0);  // the leader
    arrangeCards();
}

void CSParty::arrangeCards() {
    constexpr float seconds = 0.1f, easing = 1.2f;
    for (auto* panel : _cards) {
        const int index = _order.indexOf(panel->getType());
        const CSCharaPanel::State state = getCardState(index);
        if (panel->getState() != state) panel->setState(state);
        panel->setIndex(index);
        if (panel == _draggedCard) continue;  // follows the finger
        panel->setZ(index);
        panel->stopAllActions();
        panel->run(easeOut(moveTo(seconds, panel->getCharaPanelPosition()), easing));
    }
}
