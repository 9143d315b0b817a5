#pragma once
#include "Scene/SceneWick.h"

class SettingScene : public SceneWick {
protected:
    void initUI() override;
    // After a move to another phone, the player can still use the settings: no alert may lead away from them.
    void confirmDataMigrationProgress() override {}

private:
    void askToAttachData();
    void openMail();
};
