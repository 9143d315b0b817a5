#pragma once
#include "Csb/StoryScene/BaseStoryCsb.h"
#include "Service/Shop/Balance.h"
#include <optional>

class CSQuizeMoney;

// The base of a quiz's and a fortune slip's view, with the player's money, and how much was won, in the header.
class RewardStage : public BaseStoryCsb {
public:
    using BaseStoryCsb::BaseStoryCsb;
    bool init() override;
    void showEarnings(int money, std::function<void()> onShown);

private:
    CSQuizeMoney* _earnings = nullptr;
    // While this exists, the header shows the old amount of money.
    std::optional<FrozenCounts> _frozenCounts{std::in_place};
};
