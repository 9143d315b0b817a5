#include "Csb/SlotScene/CSBtnUltraFever.h"
#include "GameEvents.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSBtnUltraFever::init() {
    BaseCsb::init();
    addButton("//btn_UltraFever", [this] {
        if (!casino()->isRotatingSlot()) onTap();
    });
    updateTicketCount();
    return true;
}

// The count is kept up to date, since tickets may be received from the gift box on this screen.
void CSBtnUltraFever::onEnterTransitionDidFinish() {
    BaseCsb::onEnterTransitionDidFinish();
    updateTicketCount();
    listen(GameEvent::updateUftCount, [this] { updateTicketCount(); });
}

void CSBtnUltraFever::updateTicketCount() {
    need<Text>(getCsb(), "btn_node/Text_01")->setText(std::to_string(casino()->getUltraFeverTicketCount()));
}

void CSBtnUltraFever::disableToggleUltraFeverButton(bool isLocked) {
    ButtonWick* button = getButtonWick("//btn_UltraFever");
    button->setUnlocked(!isLocked);
    need(getCsb(), "btn_node/Text_01")->setOpacity(button->getButton()->opacity());
}
