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
    // Called after a game. Lets the shown number run from the number of medals before the game to the present one.
    // `earnedMedals`: how many medals the player has won in the game; negative if the player has lost some.
    void updateCount(std::int64_t earnedMedals);
    void setFeverMode(bool isFever);  // true: lets the background glow
    // Returns the switch that lets the slot machine play by itself.
    CSAutoStopSwitch* getAutoStopSwitch() const { return _autoPlaySwitch; }

private:
    void updateLatestMedalCount();  // shows how many medals the player has, without counting up or down
    void countOneMedal();           // lets the shown number go up or down by one
    void setText(std::int64_t medals);

    std::int64_t _latestMedals = 0;  // how many medals the player had at the last update
    std::int64_t _shownMedals = 0;   // the number on the screen, which counts up or down to _latestMedals
    CSAutoStopSwitch* _autoPlaySwitch = nullptr;
    SimpleCsb* _background = nullptr;
};
