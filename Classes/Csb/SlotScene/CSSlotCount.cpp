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

// Shows how many games the player has left on the slot machine. After the last game, the counter disappears, and then
// `onHidden` is called. As long as games are left, it is not called.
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
