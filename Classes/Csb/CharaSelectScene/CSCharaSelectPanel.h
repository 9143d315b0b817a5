#pragma once
#include "Csb/Common/Party/CSCharaPanel.h"
#include "Csb/Common/Party/CharaGrid.h"

// A character's card, which the player can drag to another place in the party.
class CSCharaSelectPanel : public CSCharaPanel {
public:
    static constexpr CharaGrid grid{.cardSize = {196, 196}, .spacing = 10, .topMargin = 30, .area = {640, 536}};

    CSCharaSelectPanel(int place, CharaType chara, State state) : CSCharaPanel(place, chara, state, grid) {}
    void playInAnimation() { playAnimation(getStateAnimation() + "_in"); }
    void playOutAnimation() { playAnimation(getStateAnimation() + "_out"); }
    void setSpEffect(int eventId);

    std::function<void(engine::TouchPhase, engine::Vec2 finger)> onTouched;

protected:
    void onTapPanel(engine::TouchPhase phase) override;

private:
    engine::Node* _bonusLabel = nullptr;
};
