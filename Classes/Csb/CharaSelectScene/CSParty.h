#pragma once
#include "Csb/CharaSelectScene/CSCharaSelectPanel.h"
#include "Csb/CharaSelectScene/PartyOrder.h"

// The cards of the party's six characters. Dragging a card changes the order of the party.
class CSParty : public engine::Node {
public:
    // `touchEndsRest` false: the cards of resting characters ignore touches.
    CSParty(std::vector<PartyOrder::Member> members, bool touchEndsRest);
    bool init() override;

    std::function<void()> onCardTouched;
    std::function<void()> onCardReleased;
    bool isTouchable = true;  // false while the wardrobe is open

    const PartyOrder& getOrder() const { return _order; }
    const std::vector<CSCharaSelectPanel*>& getPanels() const { return _cards; }
    CharaType getSelectedChara() const { return _selectedChara; }  // whose card was touched last, or the leader
    bool isDragging() const { return _draggedCard; }
    bool isIdle() const { return isTouchable && !isDragging(); }
    bool isReordered() const;   // since the screen opened
    void sendSelectedToRest();  // does nothing unless isIdle()

private:
    void onTouch(CSCharaSelectPanel* panel, engine::TouchPhase phase, engine::Vec2 finger);
    void pickUpCard(CSCharaSelectPanel* panel);
    void dragCard(engine::Vec2 finger);
    void releaseCard();
    void arrangeCards();
    CSCharaPanel::State getCardState(int index) const;

    PartyOrder _order;
    bool _touchEndsRest;
    CharaType _selectedChara;
    std::vector<CSCharaSelectPanel*> _cards;  // in the order that the party had when the screen opened
    CSCharaSelectPanel* _draggedCard = nullptr;
};
