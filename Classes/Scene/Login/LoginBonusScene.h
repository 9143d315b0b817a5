#pragma once
#include "Scene/SceneWick.h"

class CSLoginBonusScene;

// The login bonus screen, shown once a day on the way into the game.
class LoginBonusScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;
    // Only after the day's item; during the tutorial, too.
    bool canShowExtraLoginBonus() const override { return !_calendar; }

private:
    void showExtraBonusIfNeeded();
    void moveToNextScene();

    CSLoginBonusScene* _calendar = nullptr;  // until the player goes on from it; null when no item is due
};
