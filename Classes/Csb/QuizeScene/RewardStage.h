#pragma once
#include "Csb/StoryScene/BaseStoryCsb.h"

class CSMoney;
class CSQuizeMoney;

// The stage of scenes that give rewards: the player's money stands in its head, and what comes to it. Quizzes and
// fortune slips have one layout each.
class RewardStage : public BaseStoryCsb {
public:
    using BaseStoryCsb::BaseStoryCsb;
    bool init() override;
    void showEarnings(int money, std::function<void()> shown);

private:
    CSMoney* _money = nullptr;
    CSQuizeMoney* _earnings = nullptr;
};
