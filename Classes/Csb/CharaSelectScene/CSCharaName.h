#pragma once
#include "Csb/Common/Board/CSGoalBar.h"

// A character's name, trip level and progress to the next level.
class CSCharaName : public BaseCsb {
public:
    explicit CSCharaName(engine::Node* layoutNode) : BaseCsb("CS_chara_name.csb", layoutNode) {}
    bool init() override;
    void updateUI(CharaType chara);

private:
    void showCharaPictures();
    void showRewards();

    CharaType _chara = CharaType::First;
    CSGoalBar* _experienceBar = nullptr;
};
