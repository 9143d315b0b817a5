#pragma once
#include "Csb/CharaSelectScene/CSCharaSelectPanel.h"
#include "Csb/CharaSelectScene/PartyOrder.h"

// The cards of the party's six travellers. Dragging a card changes the order of the party, and the other cards make
// room.
class CSParty : public engine::Node {
public:
    // `canEndRest`: a touch on a resting traveller's card ends the rest. Otherwise the touch does nothing.
    CSParty(std::vector<PartyOrder::Member> members, bool canEndRest);
    bool init() override;

    std::function<void()> onCardTouched;   // called when the player touches a card
    std::function<void()> onCardReleased;  // called when the player releases the card
    bool isTouchable = true;               // false makes the cards ignore touches, while the wardrobe is open

    const PartyOrder& getOrder() const { return _order; }
    const std::vector<CSCharaSelectPanel*>& getPanels() const { return _panels; }
    CharaType getSelectedChara() const { return _selected; }      // returns the traveller whose card was touched last
    bool isDragging() const { return _dragged; }                  // returns whether a finger holds a card
    bool isIdle() const { return isTouchable && !isDragging(); }  // returns whether a card can be touched now
    bool isReordered() const;   // returns whether the order has changed since the screen opened
    void sendSelectedToRest();  // does nothing while a card is dragged or the wardrobe is open

private:
    void onTouch(CSCharaSelectPanel* panel, engine::TouchPhase phase, engine::Vec2 finger);
    void pickUpCard(CSCharaSelectPanel* panel);
    void dragCard(engine::Vec2 finger);
    void releaseCard();
    void updateCards();  // moves each card to its place in the party
    CSCharaPanel::State getStateAt(int index) const;

    PartyOrder _order;
    bool _canEndRest;
    CharaType _selected;
    std::vector<CSCharaSelectPanel*> _panels;  // the cards, in the order that the party had when the screen opened
    CSCharaSelectPanel* _dragged = nullptr;    // the card that a finger holds
};
