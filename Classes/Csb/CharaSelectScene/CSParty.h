#pragma once
#include "Csb/CharaSelectScene/CSCharaSelectPanel.h"
#include "Csb/CharaSelectScene/PartyOrder.h"

// The cards of the party's six travellers. Dragging a card changes the order of the party, and the other cards make
// room. A touch on a resting traveller's card makes the character travel again.
class CSParty : public engine::Node {
public:
    CSParty(std::vector<PartyOrder::Member> members, bool canEndRest);  // `canEndRest`: by a touch on the card
    bool init() override;

    std::function<void()> onSelected;  // a card was touched
    std::function<void()> onSettled;   // the card was released
    bool isTouchable = true;           // false while the wardrobe has replaced the cards

    const PartyOrder& getOrder() const { return _order; }
    const std::vector<CSCharaSelectPanel*>& getPanels() const { return _panels; }
    CharaType getSelected() const { return _selected; }  // whose card was touched last
    bool isDragging() const { return _dragged; }         // whether a finger holds a card
    bool isIdle() const { return isTouchable && !isDragging(); }
    bool isReordered() const;  // whether the order has changed since the screen opened
    void pauseSelected();      // sends the selected traveller to rest; does nothing unless isIdle()

private:
    void onTouch(CSCharaSelectPanel* panel, engine::TouchPhase phase, engine::Vec2 finger);
    void pickUpCard(CSCharaSelectPanel* panel);
    void dragCard(engine::Vec2 finger);
    void releaseCard();
    void updateCards();  // moves each card to its place in the party
    CSCharaPanel::State getStateAt(int place) const;

    PartyOrder _order;
    bool _canEndRest;
    CharaType _selected;
    std::vector<CSCharaSelectPanel*> _panels;  // in the order that the party had when the screen opened
    CSCharaSelectPanel* _dragged = nullptr;    // the card that a finger holds
};
