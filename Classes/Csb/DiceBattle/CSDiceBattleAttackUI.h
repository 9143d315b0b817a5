#pragma once
#include "Module/UI/BaseCsb.h"
#include <cstdint>

// One button attacks, the other adds a second die to the next throw. After a tap, both ignore touches until
// setTouchEnabled(true).
class CSDiceBattleAttackUI : public BaseCsb {
public:
    explicit CSDiceBattleAttackUI(engine::Node* layoutNode) : BaseCsb("ui_attack.csb", layoutNode) {}
    bool init() override;
    std::function<void()> onTapAttack, onTapDoubleDice;
    void setTouchEnabled(bool enabled) { _isEnabled = enabled; }
    // `isChosen`: the next throw has a second die already. `canPurchase`: a player without a second die can buy one.
    void updateDoubleDiceButton(std::int64_t ownedCount, bool isChosen, bool canPurchase);

private:
    void disableAndCall(const std::function<void()>& onTap);

    bool _isEnabled = false;
};
