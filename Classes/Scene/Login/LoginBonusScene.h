#pragma once
#include "Scene/SceneWick.h"

class CSLoginBonusScene;

// The daily login bonus. Opens after the title, or when the player next moves to another screen.
class LoginBonusScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;
    // The extra bonuses wait until the calendar with the item of the day has closed, but unlike on other screens, not
    // for the end of the tutorial.
    bool canShowExtraLoginBonus() const override { return !_calendar; }

private:
    void showExtraBonusIfNeeded();  // of special occasions
    void moveToNextScene();

    CSLoginBonusScene* _calendar = nullptr;
};
