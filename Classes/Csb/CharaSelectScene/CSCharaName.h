#pragma once
#include "Csb/Common/Board/CSGoalBar.h"

// The header of a screen about one traveller: her name, her trip level and her progress to the next. Its button shows
// the levels' rewards.
class CSCharaName : public BaseCsb {
public:
    explicit CSCharaName(engine::Node* drawn) : BaseCsb("CS_chara_name.csb", drawn) {}
    bool init() override;
    void updateUI(CharaType chara);

private:
    void updateImageResources();
    void showRewards();

    CharaType _chara = CharaType::First;
    CSGoalBar* _bar = nullptr;
};
