#pragma once
#include "Module/UI/BaseCsb.h"

// What was thrown in a battle.
class CSDiceBattleDiceCutIn : public BaseCsb {
public:
    explicit CSDiceBattleDiceCutIn(std::vector<int> faces)
        : BaseCsb(faces.size() == 2 ? "DG_Dice_cutin_02.csb" : "DG_Dice_cutin_01.csb"), _faces(std::move(faces)) {}
    bool init() override;
    void show(std::function<void()> onEnded) { playAnimation("cutin", std::move(onEnded)); }

private:
    std::vector<int> _faces;
};
