#pragma once
#include "Csb/SlotScene/CSAutoStopSwitch.h"
#include "Module/UI/SimpleCsb.h"
#include <cstdint>

// The player's medals, counted up or down after a game. On the slot machine, also with the switch for automatic play.
class CSMedalCount : public BaseCsb {
public:
    explicit CSMedalCount(engine::Node* layoutNode) : BaseCsb("casino_coin.csb", layoutNode) {}
    bool init() override;
    void updateCount(std::int64_t earnedMedals);  // negative: lost medals
    void setFeverMode(bool isFever);
    CSAutoStopSwitch* getAutoStopSwitch() const { return _autoPlaySwitch; }

private:
    void updateLatestMedalCount();  // without counting up or down
    void countOneMedal();
    void setText(std::int64_t medals);

    std::int64_t _latestMedals = 0;
    std::int64_t _shownMedals = 0;
    CSAutoStopSwitch* _autoPlaySwitch = nullptr;
    SimpleCsb* _background = nullptr;
};
