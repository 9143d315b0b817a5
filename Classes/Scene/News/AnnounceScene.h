#pragma once
#include "Scene/SceneWick.h"

// The screen with the game's announcements.
class AnnounceScene : public SceneWick {
public:
    void onEnter() override;

protected:
    void initUI() override;
};
