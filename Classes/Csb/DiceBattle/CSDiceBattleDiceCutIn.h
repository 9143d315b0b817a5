#pragma once
#include "Module/UI/BaseCsb.h"

// The full-screen animation that shows which faces the dice of a battle have shown.
class CSDiceBattleDiceCutIn : public BaseCsb {
public:
    explicit CSDiceBattleDiceCutIn(std::vector<int> faces)
        : BaseCsb(faces.size() == 2 ? "DG_Dice_cutin_02.csb" : "DG_Dice_cutin_01.csb"), _faces(std::move(faces)) {}
    bool init() override;
    void show(Ended ended) { playAnimation("cutin", false, std::move(ended)); }

private:
    std::vector<int> _faces;
};
