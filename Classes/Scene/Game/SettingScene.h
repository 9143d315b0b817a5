#pragma once
#include "Scene/SceneWick.h"

// The screen with the player's settings, and the mail to the support team.
class SettingScene : public SceneWick {
protected:
    void initUI() override;
    // Does nothing. On other screens, this function shows an alert when the player has moved to another phone. The
    // alert would lead away from the settings, which the player can still use.
    void confirmDataMigrationProgress() override {}

private:
    void askToAttachData();  // asks whether to upload a copy of the player's data for the support team
    void openMail();         // opens the phone's mail app with a new mail to the support team
};
