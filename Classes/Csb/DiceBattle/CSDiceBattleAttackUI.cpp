#include "Csb/DiceBattle/CSDiceBattleAttackUI.h"
#include "engine/ui/Text.h"

using namespace engine;

enum AttackKey { Attack, DoubleDice };

bool CSDiceBattleAttackUI::init() {
    BaseCsb::init();
    addButton(Attack, getCsb(), "//btn_attack", [this] { tap(onTapAttack); });
    addButton(DoubleDice, getCsb(), "//btn_2dice", [this] { tap(onTapDoubleDice); });
    return true;
}

void CSDiceBattleAttackUI::tap(const std::function<void()>& tapped) {
    if (std::exchange(_isEnabled, false)) tapped();
}

void CSDiceBattleAttackUI::setDoubleDice(std::int64_t count, bool isChosen, bool canPurchase) {
    gotoStartFrameAndPause(isChosen ? "attack2" : "attack1");
    need<Text>(getCsb(), "//text_dice")->setText(std::to_string(count));
    getButtonWick(DoubleDice)->setUnlocked(!isChosen && (count > 0 || canPurchase));
}
