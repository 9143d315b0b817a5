#pragma once
#include "Scene/SceneWick.h"

class CSLoginBonusScene;

// The screen of the daily login bonus. It opens once a day: after the title, or when the player next moves to another
// screen.
class LoginBonusScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;
    // The extra bonuses wait until the calendar with the item of the day has closed. Unlike other screens, this one
    // also gives them during the tutorial.
    bool canShowExtraLoginBonus() const override { return !_calendar; }

private:
    void showExtraBonusIfNeeded();  // of special occasions
    void moveToNextScene();

    CSLoginBonusScene* _calendar = nullptr;
};
