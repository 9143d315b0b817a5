#include "Csb/ShopScene/CSShopGachaListStepUp.h"
#include "Csb/ShopScene/CSShopGachaListStepUpRow.h"

using namespace engine;

// The player draws these steps in turn, from top to bottom.
bool CSShopGachaListStepUp::init() {
    BaseCsb::init();
    Node* rows = need(getCsb(), "node_shop_gacha_step_2");  // an empty node at the title's lower edge
    float rowsHeight = 0;
    for (const StepGachaBaseEntity& step : _steps) {
        auto* row = make<CSShopGachaListStepUpRow>(step);
        const bool isLast = step.id == _steps.back().id;
        row->setShopStepArrowVisible(!isLast);
        rowsHeight += row->getSize().height;
        row->setY(-rowsHeight);
        rows->addChild(row);
    }
    // The rows hang below the title, getCsb(). It moves up by their height, so that the last one ends at y = 0.
    getCsb()->setY(rowsHeight);
    // The title's size is what the shop's list makes room for, so it has to include the rows.
    getCsb()->setSize({getSize().width, getSize().height + rowsHeight});
    return true;
}
