#include "Csb/CharaSelectScene/CSParty.h"
#include "Csb/Common/Party/CharaGrid.h"
#include "engine/scene/Action.h"
#include <algorithm>

using namespace engine;

static constexpr const CharaGrid& grid = CSCharaSelectPanel::grid;
static constexpr int inFront = 6;  // the z of the dragged card; the others have 0 to 5

CSParty::CSParty(std::vector<PartyOrder::Member> members, bool canEndRest)
    : _order(std::move(members)), _canEndRest(canEndRest), _selected(_order.at(0)) {}

// Adds a card for each traveller, in the order of the party.
bool CSParty::init() {
    for (int place = 0; place < _order.size(); ++place) {
        auto* panel = make<CSCharaSelectPanel>(place, _order.at(place), getStateAt(place));
        panel->onTouched = [this, panel](TouchPhase phase, Vec2 finger) { onTouch(panel, phase, finger); };
        _panels.push_back(panel);
        addChild(panel, place);
    }
    return true;
}

CSCharaPanel::State CSParty::getStateAt(int place) const {
    if (!_order.isActive(place)) return CSCharaPanel::State::Paused;
    const bool isSelected = _order.at(place) == _selected;
    return isSelected ? CSCharaPanel::State::Selected : CSCharaPanel::State::Unselected;
}

// Called when a finger touches a card, moves, or lets go. Only one card can be dragged at a time, so the touches of a
// second finger are ignored.
void CSParty::onTouch(CSCharaSelectPanel* panel, TouchPhase phase, Vec2 finger) {
    if (phase == TouchPhase::Began) {
        if (isIdle()) pickUpCard(panel);
        return;
    }
    const bool isSecondFinger = panel != _dragged;
    if (isSecondFinger) return;
    if (phase == TouchPhase::Moved)
        dragCard(finger);
    else
        releaseCard();
}

// Called when a finger touches a card. Selects the traveller, and lets the finger drag the card. If the traveller
// rests, the touch ends the rest or, on screens where nobody can end a rest, does nothing.
void CSParty::pickUpCard(CSCharaSelectPanel* panel) {
    const int place = _order.placeOf(panel->getType());
    const bool isResting = !_order.isActive(place);
    if (isResting && !_canEndRest) return;
    if (isResting) _order.wake(place);
    _dragged = panel;
    _selected = panel->getType();
    panel->stopAllActions();  // the card may still slide to its place
    panel->setZ(inFront);
    updateCards();
    notify(onSelected);
}

// The card follows the finger. As soon as the card is nearer to another place in the party, the traveller moves there,
// and the other cards make room.
void CSParty::dragCard(Vec2 finger) {
    Vec2 position = fromWorld(finger);
    position.y = std::clamp(position.y, 0.f, grid.area.height);  // the card stays in the area of the cards
    _dragged->setPosition(position);

    const int oldPlace = _order.placeOf(_dragged->getType());
    const int nearestPlace = grid.getNearestCard(position, _order.size());
    const int newPlace = _order.move(oldPlace, nearestPlace);  // never behind a resting traveller
    if (newPlace != oldPlace) updateCards();
}

void CSParty::releaseCard() {
    _dragged = nullptr;
    updateCards();
    notify(onSettled);
}

// The list of panels keeps the order that the party had when the screen opened.
bool CSParty::isReordered() const {
    for (int place = 0; place < _order.size(); ++place)
        if (_panels[place]->getType() != _order.at(place)) return true;
    return false;
}

void CSParty::pauseSelected() {
    if (!isIdle()) return;
    _order.pause(_order.placeOf(_selected));
    _selected = _order.at(0);  // the leader
    updateCards();
}

// Called after each change of the party. Shows on each card the traveller's place, and whether the traveller is
// selected or rests. Each card slides to its place, except for the card that a finger drags.
void CSParty::updateCards() {
    constexpr float seconds = 0.1f, easing = 1.2f;
    for (auto* panel : _panels) {
        const int place = _order.placeOf(panel->getType());
        const CSCharaPanel::State state = getStateAt(place);
        if (panel->getState() != state) panel->setState(state);
        panel->setIndex(place);
        if (panel == _dragged) continue;
        panel->setZ(place);
        panel->stopAllActions();
        panel->run(easeOut(moveTo(seconds, panel->getCharaPanelPosition()), easing));
    }
}
