#pragma once
#include "Csb/StoryScene/BaseStoryCsb.h"

class CSMoney;
class CSQuizeMoney;

// The stage of scenes that give rewards. Its header shows the player's money and what is added to it. Quizzes and
// fortune slips each have their own layout.
class RewardStage : public BaseStoryCsb {
public:
    using BaseStoryCsb::BaseStoryCsb;
    bool init() override;
    void showEarnings(int money, std::function<void()> shown);

private:
    CSMoney* _money = nullptr;
    CSQuizeMoney* _earnings = nullptr;
};
