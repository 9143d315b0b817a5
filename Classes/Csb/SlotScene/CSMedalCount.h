#pragma once
#include "Csb/SlotScene/CSAutoStopSwitch.h"
#include "Module/UI/SimpleCsb.h"
#include <cstdint>

// Shows how many medals the player has. After a change it counts up or down one by one. On the slot machine it also has
// the switch for automatic play, and glows during a fever.
class CSMedalCount : public BaseCsb {
public:
    explicit CSMedalCount(engine::Node* drawn) : BaseCsb("casino_coin.csb", drawn) {}
    bool init() override;
    // Call after the player's medals have changed by `change`, to show the change as an animation.
    void updateCount(std::int64_t change);
    void setFeverMode(bool isFever) { _background->playAnimation(isFever ? "hit" : "hide", isFever); }
    CSAutoStopSwitch* getAutoStopSwitch() const { return _switch; }

private:
    void updateLatestMedalCount();
    void countOneTowards(std::int64_t medals);
    void setText(std::int64_t medals);

    std::int64_t _shownMedals = 0;  // while a change is being counted
    CSAutoStopSwitch* _switch = nullptr;
    SimpleCsb* _background = nullptr;
    std::int64_t _latest = 0;  // the last amount that was shown, or is being counted to
};
