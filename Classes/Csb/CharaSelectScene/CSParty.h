#pragma once
#include "Csb/CharaSelectScene/CSCharaSelectPanel.h"
#include "Csb/CharaSelectScene/PartyOrder.h"

// The party's six cards. Dragging a card moves it to another place while the others make room; touching a resting
// traveller wakes her.
class CSParty : public engine::Node {
public:
    CSParty(std::vector<PartyOrder::Member> members, bool canWake);
    bool init() override;

    std::function<void()> onSelected;  // a card was touched
    std::function<void()> onSettled;   // the card was released
    bool isTouchable = true;

    const PartyOrder& getOrder() const { return _order; }
    const std::vector<CSCharaSelectPanel*>& getPanels() const { return _panels; }
    CharaType getSelected() const { return _selected; }
    bool isHeld() const { return _held; }                       // a finger is holding a card
    bool isAtRest() const { return isTouchable && !isHeld(); }  // and the cards are on the screen
    bool isReordered() const;                                   // since the screen opened
    void pauseSelected();                                       // only at rest

private:
    void touched(CSCharaSelectPanel* panel, engine::TouchPhase phase, engine::Vec2 finger);
    void take(CSCharaSelectPanel* panel);
    void arrange();

    PartyOrder _order;
    bool _canWake;
    CharaType _selected;
    std::vector<CSCharaSelectPanel*> _panels;
    CSCharaSelectPanel* _held = nullptr;
};
