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
    // Shows or hides the arrow that points down to the next step.
    void setShopStepArrowVisible(bool visible) { engine::need(getCsb(), "shop_step_arrow")->setVisible(visible); }

private:
    void showGuarantee();  // says what the step guarantees, such as better odds
    // Writes the guarantee of the step. `subject` names the furniture, and `value` says how much better the odds are,
    // or that the furniture is certain.
    void writeGuarantee(const std::string& subject, const std::string& value, bool isBold);
    void addBonuses();       // adds a line for each bonus of the step
    void dimIfStepIsUsed();  // dims the row if the player has drawn this step already

    StepGachaBaseEntity _step;
};
