#include "Csb/CharaSelectScene/CSParty.h"
#include "Csb/Common/Party/CharaGrid.h"
#include "engine/scene/Action.h"
#include <algorithm>

using namespace engine;

static constexpr const CharaGrid& grid = CSCharaSelectPanel::grid;
static constexpr int inFront = 6;

CSParty::CSParty(std::vector<PartyOrder::Member> members, bool canWake)
    : _order(std::move(members)), _canWake(canWake), _selected(_order.at(0)) {}

bool CSParty::init() {
    for (int place = 0; place < _order.size(); ++place) {
        auto* panel = make<CSCharaSelectPanel>(place, _order.at(place), stateAt(place));
        panel->onTouched = [this, panel](TouchPhase phase, Vec2 finger) { onTouch(panel, phase, finger); };
        _panels.push_back(panel);
        addChild(panel, place);
    }
    return true;
}

CSCharaPanel::State CSParty::stateAt(int place) const {
    if (!_order.isActive(place)) return CSCharaPanel::State::Paused;
    const bool isSelected = _order.at(place) == _selected;
    return isSelected ? CSCharaPanel::State::Selected : CSCharaPanel::State::Unselected;
}

void CSParty::onTouch(CSCharaSelectPanel* panel, TouchPhase phase, Vec2 finger) {
    if (phase == TouchPhase::Began) {
        if (isTouchable && !_held) pickUp(panel);
        return;
    }
    if (panel != _held) return;  // a second finger, on another card
    if (phase == TouchPhase::Moved)
        drag(finger);
    else
        letGo();
}

void CSParty::drag(Vec2 finger) {
    Vec2 position = fromWorld(finger);
    position.y = std::clamp(position.y, 0.f, grid.area.height);
    _held->setPosition(position);

    const int from = _order.placeOf(_held->getType());
    const int to = _order.move(from, grid.getNearestCard(position, _order.size()));
    if (to != from) arrange();
}

void CSParty::letGo() {
    _held = nullptr;
    arrange();
    notify(onSettled);
}

void CSParty::pickUp(CSCharaSelectPanel* panel) {
    int place = _order.placeOf(panel->getType());
    if (!_order.isActive(place) && !_canWake) return;
    _held = panel;
    _selected = panel->getType();
    _order.wake(place);
    panel->stopAllActions();
    panel->setZ(inFront);
    arrange();
    notify(onSelected);
}

bool CSParty::isReordered() const {
    for (int place = 0; place < _order.size(); ++place)
        if (_panels[place]->getType() != _order.at(place)) return true;
    return false;
}

void CSParty::pauseSelected() {
    if (!isAtRest()) return;
    _order.pause(_order.placeOf(_selected));
    _selected = _order.at(0);
    arrange();
}

// Updates all cards, and slides each to its place in the order, except for the card that is being dragged.
void CSParty::arrange() {
    for (auto* panel : _panels) {
        const int place = _order.placeOf(panel->getType());
        const CSCharaPanel::State state = stateAt(place);
        if (panel->getState() != state) panel->setState(state);
        panel->setIndex(place);
        if (panel == _held) continue;
        panel->setZ(place);
        panel->stopAllActions();
        panel->run(easeOut(moveTo(0.1f, panel->getCharaPanelPosition()), 1.2f));
    }
}
