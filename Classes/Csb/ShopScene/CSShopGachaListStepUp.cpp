#include "Csb/ShopScene/CSShopGachaListStepUp.h"
#include "Csb/ShopScene/CSShopGachaListStepUpRow.h"

using namespace engine;

// Adds a row for each step below the title.
bool CSShopGachaListStepUp::init() {
    BaseCsb::init();
    Node* rows = need(getCsb(), "node_shop_gacha_step_2");
    float height = 0;
    for (const StepGachaBaseEntity& step : _steps) {
        auto* row = make<CSShopGachaListStepUpRow>(step);
        const bool isLast = &step == &_steps.back();
        row->setShopStepArrowVisible(!isLast);
        height += row->getSize().height;
        row->setY(-height);
        rows->addChild(row);
    }
    // The rows are still below this part's lower edge. This makes the part higher, and moves its content up.
    getCsb()->setY(height);
    getCsb()->setSize({getSize().width, getSize().height + height});
    return true;
}
