#pragma once
#include "Csb/StoryScene/BaseStoryCsb.h"
#include "Service/Shop/Balance.h"
#include <optional>

class CSQuizeMoney;

// The base of the stages on which the player wins something: those of quizzes and of fortune slips, each with its own
// layout. The header shows the player's money, and what is added to it.
class RewardStage : public BaseStoryCsb {
public:
    using BaseStoryCsb::BaseStoryCsb;
    bool init() override;
    void showEarnings(int money, std::function<void()> shown);

private:
    CSQuizeMoney* _earnings = nullptr;
    std::optional<HeldCounts> _heldCounts{std::in_place};
};
