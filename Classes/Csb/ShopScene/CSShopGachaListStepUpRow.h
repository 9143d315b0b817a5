#pragma once
#include "DataModel/Shop/StepGachaBaseEntity.h"
#include "Module/UI/BaseCsb.h"

// One step of a step-up gacha: how many items it gives, its price, its guarantee and its bonuses.
class CSShopGachaListStepUpRow : public BaseCsb {
public:
    explicit CSShopGachaListStepUpRow(const StepGachaBaseEntity& step)
        : BaseCsb("shop_gacha_step_2.csb"), _step(step) {}
    bool init() override;
    void setShopStepArrowVisible(bool visible) { engine::need(getCsb(), "shop_step_arrow")->setVisible(visible); }

private:
    void showGuarantee();
    void writeGuarantee(const std::string& subject, const std::string& value, bool isBold);
    void addBonuses();
    void dimIfStepIsUsed();

    StepGachaBaseEntity _step;
};
