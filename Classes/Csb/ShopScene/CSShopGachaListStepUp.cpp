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
    // The layout, getCsb(), has only the title, and the rows hang below its lower edge. So it moves up by their height:
    // then the last row ends at the lower edge of this node.
    getCsb()->setY(rowsHeight);
    // The shop's list makes room for the size of the layout, so this has to include the rows.
    getCsb()->setSize({getSize().width, getSize().height + rowsHeight});
    return true;
}
