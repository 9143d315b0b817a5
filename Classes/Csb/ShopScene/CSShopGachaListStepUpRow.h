#pragma once
#include "DataModel/Shop/StepGachaBaseEntity.h"
#include "Module/UI/BaseCsb.h"

// One step of a step-up gacha: how many items it gives, its price, its guarantee and its bonuses. An arrow points down
// to the next step.
class CSShopGachaListStepUpRow : public BaseCsb {
public:
    explicit CSShopGachaListStepUpRow(const StepGachaBaseEntity& step)
        : BaseCsb("shop_gacha_step_2.csb"), _step(step) {}
    bool init() override;
    void setShopStepArrowVisible(bool visible) { engine::need(getCsb(), "shop_step_arrow")->setVisible(visible); }

private:
    void showGuarantee();  // says what the step guarantees, such as better odds
    // `subject` says what is guaranteed, and `value` how much better the odds are, or that it is certain.
    void writeGuarantee(const std::string& subject, const std::string& value, bool isBold);
    void addBonuses();  // lists what the player gets for this step, too
    void dimIfDrawn();  // dims a step that the player has drawn already

    StepGachaBaseEntity _step;
};
