#pragma once
#include "DataModel/StepGachaBaseEntity.h"
#include "Module/UI/BaseCsb.h"

// A step of a step-up gacha: how many things it gives and for how much, what it guarantees, and what comes on top.
class CSShopGachaListStepUpRow : public BaseCsb {
public:
    explicit CSShopGachaListStepUpRow(const StepGachaBaseEntity& step)
        : BaseCsb("shop_gacha_step_2.csb"), _step(step) {}
    bool init() override;

private:
    void showPromise(engine::Node* promise);

    StepGachaBaseEntity _step;
};
