#pragma once
#include "Scene/SceneWick.h"

class CSLoginBonusScene;

// The login bonus screen, shown once a day on the way into the game.
class LoginBonusScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;

protected:
    void initUI() override;
    bool canShowExtraLoginBonus() const override { return true; }  // also during the tutorial

private:
    void showExtraBonusIfNeeded();
    void moveToNextScene();

    CSLoginBonusScene* _calendar = nullptr;  // null when no item is due
};
