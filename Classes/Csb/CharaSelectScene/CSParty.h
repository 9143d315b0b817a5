#pragma once
#include "Csb/CharaSelectScene/CSCharaSelectPanel.h"
#include "Csb/CharaSelectScene/PartyOrder.h"

// The cards of the party's six travellers. Dragging a card changes the order, and the other cards make room. A touch
// wakes a resting traveller.
class CSParty : public engine::Node {
public:
    CSParty(std::vector<PartyOrder::Member> members, bool canWake);
    bool init() override;

    std::function<void()> onSelected;  // a card was touched
    std::function<void()> onSettled;   // the card was released
    bool isTouchable = true;           // false while the wardrobe has replaced the cards

    const PartyOrder& getOrder() const { return _order; }
    const std::vector<CSCharaSelectPanel*>& getPanels() const { return _panels; }
    CharaType getSelected() const { return _selected; }
    bool isHeld() const { return _held; }  // whether a finger holds a card
    bool isAtRest() const { return isTouchable && !isHeld(); }
    bool isReordered() const;  // whether the order has changed since the screen opened
    void pauseSelected();      // sends the selected traveller to rest; does nothing unless isAtRest()

private:
    void onTouch(CSCharaSelectPanel* panel, engine::TouchPhase phase, engine::Vec2 finger);
    void pickUp(CSCharaSelectPanel* panel);
    void drag(engine::Vec2 finger);
    void letGo();
    void arrange();
    CSCharaPanel::State stateAt(int place) const;

    PartyOrder _order;
    bool _canWake;
    CharaType _selected;
    std::vector<CSCharaSelectPanel*> _panels;  // in the order that the party had when the screen opened
    CSCharaSelectPanel* _held = nullptr;       // the card that a finger drags
};
