#pragma once
#include "Csb/Common/Party/CSCharaPanel.h"
#include "Csb/Common/Party/CharaGrid.h"

// The card of one traveller in CSParty. In a dungeon it shows the bonus that the traveller adds to the party's
// strength.
class CSCharaSelectPanel : public CSCharaPanel {
public:
    static constexpr CharaGrid grid{{196, 196}, 10, 30, {640, 536}};

    CSCharaSelectPanel(int place, CharaType chara, State state) : CSCharaPanel(place, chara, state, grid) {}
    void playInAnimation() { playAnimation(getStateAnimation() + "_in"); }
    void playOutAnimation() { playAnimation(getStateAnimation() + "_out"); }
    void setSpEffect(int eventId);  // call again after a change of clothes

    std::function<void(engine::TouchPhase, engine::Vec2 finger)> onTouched;

protected:
    void onTapPanel(engine::TouchPhase phase) override;

private:
    engine::Node* _effect = nullptr;
};
