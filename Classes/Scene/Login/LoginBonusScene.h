#pragma once
#include "Scene/SceneWick.h"

class CSLoginBonusScene;

// The login bonus screen, shown once a day on the way into the game.
class LoginBonusScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;
    // Extra bonuses come after the day's item. Unlike on other screens, they also come during the tutorial.
    bool canShowExtraLoginBonus() const override { return !_calendar; }

private:
    void showExtraBonusIfNeeded();
    void moveToNextScene();

    CSLoginBonusScene* _calendar = nullptr;  // with the day's item; null once it is given, or when none is due
};
