#include "Csb/SlotScene/CSSlotCount.h"
#include "GameManager.h"
#include "Service/Casino/CasinoService.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSSlotCount::init() {
    BaseCsb::init();
    getCsb()->setVisible(false);
    updateCount();
    return true;
}

void CSSlotCount::updateCount() {
    need<Text>(getCsb(), "slots_count/Text_01")->setText(std::to_string(casino()->playerCasino.slot_count_left));
}

void CSSlotCount::updateCountAndVisibility(Ended hidden) {
    updateCount();
    if (!casino()->isSlotHoldingOn()) {
        playAnimation("hide", false, [this, hidden = std::move(hidden)] {
            getCsb()->setVisible(false);
            hidden();
        });
    } else if (!getCsb()->isVisible()) {
        getCsb()->setVisible(true);
        playAnimation("show");
    }
}
