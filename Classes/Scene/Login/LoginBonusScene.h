#pragma once
#include "Scene/SceneWick.h"

class CSLoginBonusScene;

// Once a day the way into the game leads over the login bonus.
class LoginBonusScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;
    bool canShowExtraLoginBonus() const override { return true; }  // also during the tutorial

private:
    void showExtraBonusIfNeeded();
    void moveToNextScene();

    CSLoginBonusScene* _calendar = nullptr;  // none when the master data has no day for the player
};
