#pragma once
#include "DataModel/Shop/StepGachaBaseEntity.h"
#include "Module/UI/BaseCsb.h"

// The steps of a step-up gacha under their title, from the first down to the last. It is as high as they are.
class CSShopGachaListStepUp : public BaseCsb {
public:
    explicit CSShopGachaListStepUp(std::vector<StepGachaBaseEntity> steps)
        : BaseCsb("shop_gacha_step_1_3.csb"), _steps(std::move(steps)) {}
    bool init() override;

private:
    std::vector<StepGachaBaseEntity> _steps;
};
