#pragma once
#include "Scene/SceneWick.h"

// The screen with the player's settings, and the mail to the support team.
class SettingScene : public SceneWick {
protected:
    void initUI() override;
    // After a move to another phone, the alert of this function would lead away from the settings.
    void confirmDataMigrationProgress() override {}

private:
    void askToAttachData();  // asks whether to upload a copy of the player's data for the support team
    void openMail();         // opens a new mail to the support team
};
