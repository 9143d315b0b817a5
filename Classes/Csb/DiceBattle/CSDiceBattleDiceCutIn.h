#pragma once
#include "Module/UI/BaseCsb.h"

// A short animation with the one or two dice that the player has thrown.
class CSDiceBattleDiceCutIn : public BaseCsb {
public:
    explicit CSDiceBattleDiceCutIn(std::vector<int> faces)
        : BaseCsb(faces.size() == 2 ? "DG_Dice_cutin_02.csb" : "DG_Dice_cutin_01.csb"), _faces(std::move(faces)) {}
    bool init() override;
    void show(std::function<void()> onEnded) { playAnimation("cutin", std::move(onEnded)); }

private:
    std::vector<int> _faces;
};
