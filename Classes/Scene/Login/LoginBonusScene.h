#pragma once
#include "Scene/SceneWick.h"

class CSLoginBonusScene;

// The daily login bonus. Opens after the title, or when the player next moves to another screen.
class LoginBonusScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;
    // The extra bonuses wait until the player has seen the calendar.
    bool canShowExtraLoginBonus() const override { return !_calendar; }

private:
    void showExtraBonusIfNeeded();  // of special occasions
    void moveToNextScene();

    CSLoginBonusScene* _calendar = nullptr;
};
