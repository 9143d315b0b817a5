#include "Csb/SlotScene/CSBtnUltraFever.h"
#include "Csb/Common/Shop/OwnedText.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"

using namespace engine;

// With a ticket, the player can begin an ultra fever, in which the slot machine pays more. It can only begin between
// two games.
bool CSBtnUltraFever::init() {
    BaseCsb::init();
    addButton("//btn_UltraFever", [this] {
        if (!casino()->isAnyReelRotating()) onTap();
    });
    showOwnedCount(need<Text>(getCsb(), "btn_node/Text_01"), Goods::of(GoodsCode::ultraFeverTicket));
    return true;
}

void CSBtnUltraFever::disableToggleUltraFeverButton(bool isLocked) {
    ButtonWick* button = getButtonWick("//btn_UltraFever");
    button->setUnlocked(!isLocked);
    need(getCsb(), "btn_node/Text_01")->setOpacity(button->getButton()->opacity());
}
