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
        auto state = !_order.isActive(place) ? CSCharaPanel::State::Paused
                     : place == 0            ? CSCharaPanel::State::Selected
                                             : CSCharaPanel::State::Unselected;
        auto* panel = make<CSCharaSelectPanel>(place, _order.at(place), state);
        panel->onTouched = [this, panel](TouchPhase phase, Vec2 finger) { touched(panel, phase, finger); };
        _panels.push_back(panel);
        addChild(panel, place);
    }
    return true;
}

void CSParty::touched(CSCharaSelectPanel* panel, TouchPhase phase, Vec2 finger) {
    if (phase == TouchPhase::Began && isTouchable && !_held) take(panel);
    if (panel != _held) return;
    if (phase == TouchPhase::Moved) {
        Vec2 place = fromWorld(finger);
        place.y = std::clamp(place.y, 0.f, grid.area.height);
        panel->setPosition(place);
        int from = _order.placeOf(panel->getType());
        if (_order.move(from, grid.nearest(place, _order.size())) != from) arrange();
    } else if (phase != TouchPhase::Began) {
        _held = nullptr;
        arrange();
        notify(onSettled);
    }
}

void CSParty::take(CSCharaSelectPanel* panel) {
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

// The panels stay in the order in which the party came.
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

// Moves each card to its place, except the one that is being dragged.
void CSParty::arrange() {
    for (auto* panel : _panels) {
        int place = _order.placeOf(panel->getType());
        auto state = !_order.isActive(place)         ? CSCharaPanel::State::Paused
                     : panel->getType() == _selected ? CSCharaPanel::State::Selected
                                                     : CSCharaPanel::State::Unselected;
        if (panel->getState() != state) panel->setState(state);
        panel->setIndex(place);
        if (panel == _held) continue;
        panel->setZ(place);
        panel->stopAllActions();
        panel->run(easeOut(moveTo(0.1f, panel->getCharaPanelPosition()), 1.2f));
    }
}
