#pragma once
#include "Csb/SlotScene/CSAutoStopSwitch.h"
#include "Module/UI/SimpleCsb.h"
#include <cstdint>

// Shows how many medals the player has. After a game, the shown number counts up or down to the new number. On the slot
// machine, this counter also has the switch for automatic play, and glows during a fever.
class CSMedalCount : public BaseCsb {
public:
    explicit CSMedalCount(engine::Node* layoutNode) : BaseCsb("casino_coin.csb", layoutNode) {}
    bool init() override;
    void updateCount(std::int64_t earnedMedals);  // call it after a game; negative: the player has lost medals
    void setFeverMode(bool isFever);
    CSAutoStopSwitch* getAutoStopSwitch() const { return _autoPlaySwitch; }

private:
    void updateLatestMedalCount();  // without counting up or down
    void countOneMedal();
    void setText(std::int64_t medals);

    std::int64_t _latestMedals = 0;  // at the last update
    std::int64_t _shownMedals = 0;
    CSAutoStopSwitch* _autoPlaySwitch = nullptr;
    SimpleCsb* _background = nullptr;
};
