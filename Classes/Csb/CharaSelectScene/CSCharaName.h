#pragma once
#include "Csb/Common/Board/CSGoalBar.h"

// The header of a screen about one traveller: the name, the trip level and the progress to the next level. Its button
// shows the rewards of all levels.
class CSCharaName : public BaseCsb {
public:
    explicit CSCharaName(engine::Node* drawn) : BaseCsb("CS_chara_name.csb", drawn) {}
    bool init() override;
    void updateUI(CharaType chara);  // shows another traveller

private:
    void updatePictures();  // each traveller has pictures in another colour
    void showRewards();     // opens the popup with the rewards of all levels

    CharaType _chara = CharaType::First;
    CSGoalBar* _bar = nullptr;
};
