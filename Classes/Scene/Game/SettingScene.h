#pragma once
#include "Scene/SceneWick.h"

// The screen with the player's settings, and the mail to the support team.
class SettingScene : public SceneWick {
protected:
    void initUI() override;
    void confirmDataMigrationProgress() override {}  // its alert would lead away from here

private:
    void askForData();
    void openMail();
};
