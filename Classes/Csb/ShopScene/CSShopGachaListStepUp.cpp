#include "Csb/ShopScene/CSShopGachaListStepUp.h"
#include "Csb/ShopScene/CSShopGachaListStepUpRow.h"

using namespace engine;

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
    // getCsb() is the title, from which the rows hang down. So it moves up by their height, and its size, for which the
    // gacha's list makes room, includes them.
    getCsb()->setY(rowsHeight);
    getCsb()->setSize({getSize().width, getSize().height + rowsHeight});
    return true;
}
