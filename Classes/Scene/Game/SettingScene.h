#pragma once
#include "Scene/SceneWick.h"

// The player's settings, and the way to the game's support.
class SettingScene : public SceneWick {
protected:
    void initUI() override;
    void confirmDataMigrationProgress() override {}  // the player may have come here to see how it stands

private:
    void askForData();
    void sendData();
    void openMail();
};
