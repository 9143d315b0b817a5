#include "Csb/DiceBattle/CSDiceBattleAttackUI.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSDiceBattleAttackUI::init() {
    BaseCsb::init();
    addButton("//btn_attack", [this] { disableAndCall(onTapAttack); });
    addButton("//btn_2dice", [this] { disableAndCall(onTapDoubleDice); });
    return true;
}

void CSDiceBattleAttackUI::disableAndCall(const std::function<void()>& onTap) {
    if (!_isEnabled) return;
    _isEnabled = false;
    onTap();
}

void CSDiceBattleAttackUI::updateDoubleDiceButton(std::int64_t ownedCount, bool isChosen, bool canPurchase) {
    gotoStartFrameAndPause(isChosen ? "attack2" : "attack1");
    need<Text>(getCsb(), "//text_dice")->setText(std::to_string(ownedCount));
    const bool isAvailable = ownedCount > 0 || canPurchase;
    getButtonWick("//btn_2dice")->setUnlocked(isAvailable && !isChosen);
}
