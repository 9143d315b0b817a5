#pragma once
#include "Scene/SceneWick.h"

class CSLoginBonusScene;

// The daily login bonus. Opens after the title, or when the player next moves to another screen.
class LoginBonusScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;
    // Unlike on other screens, the extra bonuses also appear during the tutorial, once the calendar has closed.
    bool canShowExtraLoginBonus() const override { return !_calendar; }

private:
    void showExtraBonusIfNeeded();  // of special occasions
    void moveToNextScene();

    CSLoginBonusScene* _calendar = nullptr;
};
