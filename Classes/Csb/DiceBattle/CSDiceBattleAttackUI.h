#pragma once
#include "Module/UI/BaseCsb.h"
#include <cstdint>

// The buttons of a battle: one attacks, the other adds a second die to the next throw. A tap disables both until they
// are enabled again.
class CSDiceBattleAttackUI : public BaseCsb {
public:
    explicit CSDiceBattleAttackUI(engine::Node* drawn) : BaseCsb("ui_attack.csb", drawn) {}
    bool init() override;
    std::function<void()> onTapAttack, onTapDoubleDice;
    void setTouchEnabled(bool enabled) { _isEnabled = enabled; }
    void setDoubleDice(std::int64_t count, bool isChosen, bool canPurchase);

private:
    void tap(const std::function<void()>& tapped);

    bool _isEnabled = false;
};
