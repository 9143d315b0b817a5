#pragma once
#include "Csb/QuizeScene/CSPopupOmikuji.h"
#include "Csb/QuizeScene/CSQuizeScene.h"
#include "Csb/QuizeScene/RewardStage.h"
#include "Scene/Story/StoryBaseScene.h"
#include "Service/Story/StoryReward.h"

// The base of story scenes that end in a reward. The player has it already; it is shown on the last line, and the next
// tap leaves.
template <class Service> class RewardScene : public StoryBaseScene<Service> {
protected:
    void showReward(RewardStage* stage) {
        using Kind = CSPopupOmikuji::Reward;
        this->holdLines();
        auto goOn = [this] { this->releaseLines(); };
        float y = 0;
        auto showPopup = [&](Kind kind, int amount) {
            auto* popup = engine::make<CSPopupOmikuji>(kind, amount);
            popup->setY(y);
            constexpr float distance = 190;
            y -= distance;  // the next one stands below
            this->addChild(popup);
            popup->show(goOn);
        };
        const StoryReward reward = this->getStorySvc()->tellReward();
        if (reward.tickets != 0) showPopup(Kind::Tickets, reward.tickets);
        if (reward.money != 0) stage->showEarnings(reward.money, goOn);
        if (reward.coins != 0) showPopup(Kind::Coins, reward.coins);
        if (reward.tickets == 0 && reward.money == 0 && reward.coins == 0) goOn();
    }
};
