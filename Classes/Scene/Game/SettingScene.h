#pragma once
#include "Scene/SceneWick.h"

// The screen with the player's settings, and the mail to the support team.
class SettingScene : public SceneWick {
protected:
    void initUI() override;
    // Does nothing: after a move to another phone, the alert of the other screens would lead away from the settings,
    // which the player can still use.
    void confirmDataMigrationProgress() override {}

private:
    void askToAttachData();
    void openMail();
};
