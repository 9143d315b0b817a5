#pragma once
#include "Scene/SceneWick.h"

class CSLoginBonusScene;

// The screen of the daily login bonus. It opens once a day, before the first other screen.
class LoginBonusScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;
    // The player gets extra bonuses as soon as they have the item of the day. Unlike other screens, this one also gives
    // them during the tutorial.
    bool canShowExtraLoginBonus() const override { return !_calendar; }

private:
    void showExtraBonusIfNeeded();  // shows the bonuses of special occasions
    void moveToNextScene();         // moves to the board, or first to a new story

    CSLoginBonusScene* _calendar = nullptr;  // shows the day's item; null when the player has it already
};
