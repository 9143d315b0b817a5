#pragma once
#include "Csb/SlotScene/CSAutoStopSwitch.h"
#include "Module/UI/SimpleCsb.h"
#include <cstdint>

// The player's medals, which count up and down one by one. On the slot machine it has a switch beside it, and glows
// during a fever.
class CSMedalCount : public BaseCsb {
public:
    explicit CSMedalCount(engine::Node* drawn) : BaseCsb("casino_coin.csb", drawn) {}
    bool init() override;
    void updateCount(std::int64_t change);  // animates a change that has already been applied
    void setFeverMode(bool isFever) { _background->playAnimation(isFever ? "hit" : "hide", isFever); }
    CSAutoStopSwitch* getAutoStopSwitch() const { return _switch; }

private:
    void updateLatestMedalCount();
    void write(std::int64_t medals);

    CSAutoStopSwitch* _switch = nullptr;
    SimpleCsb* _background = nullptr;
};
