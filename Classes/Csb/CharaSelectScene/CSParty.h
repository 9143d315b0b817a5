#pragma once
#include "Csb/CharaSelectScene/PartyOrder.h"
#include "Csb/Common/CSCharaPanel.h"

// One card of the party. In a dungeon it tells what its traveller adds to the party's strength.
class CSCharaSelectPanel : public CSCharaPanel {
public:
    CSCharaSelectPanel(int place, CharaType chara, State state);
    bool init() override;
    void setSpEffect(int eventId);  // anew, after other clothes

    std::function<void(engine::TouchPhase, engine::Vec2 finger)> onTouched;

protected:
    void onTapPanel(engine::TouchPhase phase) override;

private:
    engine::Node* _effect = nullptr;
};

// The party's six cards. A finger takes one to another place while the others make room; a touch also wakes who rests.
class CSParty : public engine::Node {
public:
    CSParty(std::vector<PartyOrder::Member> members, bool canWake);
    bool init() override;

    std::function<void()> onSelected;  // a card was touched
    std::function<void()> onSettled;   // it was let go
    bool isTouchable = true;

    const PartyOrder& getOrder() const { return _order; }
    const std::vector<CSCharaSelectPanel*>& getPanels() const { return _panels; }
    CharaType getSelected() const { return _selected; }
    void pauseSelected();  // not while a card is held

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
