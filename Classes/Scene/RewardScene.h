#pragma once
#include "Csb/QuizeScene/CSPopupOmikuji.h"
#include "Csb/QuizeScene/CSQuizeScene.h"
#include "Csb/QuizeScene/RewardStage.h"
#include "Scene/Story/StoryBaseScene.h"
#include "Service/Story/StoryReward.h"

// The base of the quiz and the fortune slip, whose stories end in a reward. It is shown with the last line, and the
// next tap leaves the screen.
template <class Service> class RewardScene : public StoryBaseScene<Service> {
protected:
    void showReward(RewardStage* stage) {
        using Kind = CSPopupOmikuji::Reward;
        this->pauseLines();
        auto goOn = [this] { this->resumeLines(); };
        float y = 0;
        auto showPopup = [this, goOn, &y](Kind kind, int amount) {
            constexpr float height = 190;
            auto* popup = engine::make<CSPopupOmikuji>(kind, amount);
            popup->setY(y);
            y -= height;
            this->addChild(popup);
            popup->show(goOn);
        };
        const StoryReward reward = this->getStorySvc()->endWithReward();
        if (reward.tickets != 0) showPopup(Kind::Tickets, reward.tickets);
        if (reward.money != 0) stage->showEarnings(reward.money, goOn);
        if (reward.coins != 0) showPopup(Kind::Coins, reward.coins);
        const bool isEmpty = reward.tickets == 0 && reward.money == 0 && reward.coins == 0;
        if (isEmpty) goOn();
    }
};
