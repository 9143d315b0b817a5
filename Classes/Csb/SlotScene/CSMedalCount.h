#pragma once
#include "Csb/SlotScene/CSAutoStopSwitch.h"
#include "Module/UI/SimpleCsb.h"
#include <cstdint>

// Shows how many medals the player has. After a game it counts up or down to the new number. On the slot machine it
// also has the switch for automatic play, and glows during a fever.
class CSMedalCount : public BaseCsb {
public:
    explicit CSMedalCount(engine::Node* layoutNode) : BaseCsb("casino_coin.csb", layoutNode) {}
    bool init() override;
    // Counts up or down to the player's medals. `earnedMedals`: what a game has brought, or taken if negative.
    void updateCount(std::int64_t earnedMedals);
    void setFeverMode(bool isFever);  // lets the number glow during a fever
    CSAutoStopSwitch* getAutoStopSwitch() const { return _switch; }

private:
    void updateLatestMedalCount();  // shows the player's medals at once
    void countOneMedal();           // changes the shown number by one
    void setText(std::int64_t medals);

    std::int64_t _latestMedals = 0;   // how many the player had when this was updated last
    std::int64_t _countedMedals = 0;  // the number that is shown while it changes to _latestMedals
    CSAutoStopSwitch* _switch = nullptr;
    SimpleCsb* _background = nullptr;
};
