#pragma once
#include "DataModel/Shop/StepGachaBaseEntity.h"
#include "Module/UI/BaseCsb.h"

// The steps of a step-up gacha, whose draws become better from step to step.
class CSShopGachaListStepUp : public BaseCsb {
public:
    explicit CSShopGachaListStepUp(std::vector<StepGachaBaseEntity> steps)
        : BaseCsb("shop_gacha_step_1_3.csb"), _steps(std::move(steps)) {}
    bool init() override;

private:
    std::vector<StepGachaBaseEntity> _steps;
};
