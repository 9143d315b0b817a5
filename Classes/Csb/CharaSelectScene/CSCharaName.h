#pragma once
#include "Csb/Common/Board/CSGoalBar.h"

// The header of a screen about one character: the name, the trip level and the progress to the next level. Its button
// shows the rewards of all levels.
class CSCharaName : public BaseCsb {
public:
    explicit CSCharaName(engine::Node* layoutNode) : BaseCsb("CS_chara_name.csb", layoutNode) {}
    bool init() override;
    void updateUI(CharaType chara);  // shows the name and level of this character

private:
    void showCharaPictures();  // shows the character's own pictures: name, background and button
    void showRewards();        // opens the popup with the rewards of all levels

    CharaType _chara = CharaType::First;
    CSGoalBar* _experienceBar = nullptr;
};
