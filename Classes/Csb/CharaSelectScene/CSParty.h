#pragma once
#include "Csb/CharaSelectScene/CSCharaSelectPanel.h"
#include "Csb/CharaSelectScene/PartyOrder.h"

// The cards of the party's six characters. Dragging a card changes the order of the party, and the other cards make
// room.
class CSParty : public engine::Node {
public:
    // `touchEndsRest`: whether a touch on a resting character's card ends the rest. Otherwise, such a card ignores it.
    CSParty(std::vector<PartyOrder::Member> members, bool touchEndsRest);
    bool init() override;

    std::function<void()> onCardTouched;
    std::function<void()> onCardReleased;
    bool isTouchable = true;  // false makes the cards ignore touches, while the wardrobe is open

    const PartyOrder& getOrder() const { return _order; }
    const std::vector<CSCharaSelectPanel*>& getPanels() const { return _cards; }
    CharaType getSelectedChara() const { return _selectedChara; }  // returns the character whose card was touched last
    bool isDragging() const { return _draggedCard; }               // returns whether a finger holds a card
    bool isIdle() const { return isTouchable && !isDragging(); }   // returns whether a card can be touched now
    bool isReordered() const;   // returns whether the order has changed since the screen opened
    void sendSelectedToRest();  // sends the selected character to rest, if isIdle()

private:
    void onTouch(CSCharaSelectPanel* panel, engine::TouchPhase phase, engine::Vec2 finger);
    void pickUpCard(CSCharaSelectPanel* panel);         // selects the character, and lets the finger drag the card
    void dragCard(engine::Vec2 finger);                 // moves the dragged card to the finger
    void releaseCard();                                 // lets the dragged card slide to its place
    void arrangeCards();                                // moves each card to its character's place in the party
    CSCharaPanel::State getCardState(int index) const;  // returns whether this character is selected or rests

    PartyOrder _order;
    bool _touchEndsRest;
    CharaType _selectedChara;
    std::vector<CSCharaSelectPanel*> _cards;     // the cards, in the order that the party had when the screen opened
    CSCharaSelectPanel* _draggedCard = nullptr;  // the card that a finger holds
};
