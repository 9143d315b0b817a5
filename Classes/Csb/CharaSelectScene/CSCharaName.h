#pragma once
#include "Csb/Common/Board/CSGoalBar.h"

// Heads a screen about one of the travellers: her name and trip level, and how far it is to the next one. Its button
// shows what the levels bring.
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
