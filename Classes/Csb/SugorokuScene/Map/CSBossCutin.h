#pragma once
#include "Module/UI/BaseCsb.h"

// Introduces the boss before a battle, with name and level.
class CSBossCutin : public BaseCsb {
public:
    explicit CSBossCutin(bool isLarge) : BaseCsb(isLarge ? "Boss_cutin.csb" : "Boss_cutin2.csb") {}
    bool init() override;
    void showCutin(std::function<void()> onEnded);
};
