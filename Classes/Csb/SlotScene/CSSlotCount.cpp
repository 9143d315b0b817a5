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

void CSSlotCount::updateCountAndVisibility(std::function<void()> onHidden) {
    updateCount();
    const bool hasGamesLeft = casino()->isSlotHoldingOn();
    if (!hasGamesLeft) {
        playAnimation("hide", [this, onHidden = std::move(onHidden)] {
            getCsb()->setVisible(false);
            notify(onHidden);
        });
    } else if (!getCsb()->isVisible()) {
        getCsb()->setVisible(true);
        playAnimation("show");
    }
}
