#include "Csb/DiceBattle/CSDiceBattleAttackUI.h"
#include "engine/ui/Text.h"

using namespace engine;

bool CSDiceBattleAttackUI::init() {
    BaseCsb::init();
    addButton("//btn_attack", [this] { tap(onTapAttack); });
    addButton("//btn_2dice", [this] { tap(onTapDoubleDice); });
    return true;
}

void CSDiceBattleAttackUI::tap(const std::function<void()>& tapped) {
    if (!_isEnabled) return;
    _isEnabled = false;
    tapped();
}

void CSDiceBattleAttackUI::setDoubleDice(std::int64_t count, bool isChosen, bool canPurchase) {
    gotoStartFrameAndPause(isChosen ? "attack2" : "attack1");
    need<Text>(getCsb(), "//text_dice")->setText(std::to_string(count));
    const bool isAvailable = count > 0 || canPurchase;
    getButtonWick("//btn_2dice")->setUnlocked(isAvailable && !isChosen);
}
