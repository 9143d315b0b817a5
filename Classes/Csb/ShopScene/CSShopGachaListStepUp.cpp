#include "Csb/ShopScene/CSShopGachaListStepUp.h"
#include "Csb/ShopScene/CSShopGachaListStepUpRow.h"

using namespace engine;

// Lists the steps of the gacha below a title. The player draws them in turn, from top to bottom.
bool CSShopGachaListStepUp::init() {
    BaseCsb::init();
    Node* rows = need(getCsb(), "node_shop_gacha_step_2");  // an empty node at the title's lower edge
    float rowsHeight = 0;
    for (const StepGachaBaseEntity& step : _steps) {
        auto* row = make<CSShopGachaListStepUpRow>(step);
        const bool isLast = step.id == _steps.back().id;
        row->setShopStepArrowVisible(!isLast);  // points down to the next step
        rowsHeight += row->getSize().height;
        row->setY(-rowsHeight);
        rows->addChild(row);
    }
    // So far, the title stands at the lower edge of this node, and the rows hang below it. So all of them move up,
    // until the last row stands there.
    getCsb()->setY(rowsHeight);
    // The shop's list makes room for getSize(), which is the size of the layout: until now, only that of the title.
    getCsb()->setSize({getSize().width, getSize().height + rowsHeight});
    return true;
}
