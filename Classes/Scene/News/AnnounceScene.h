#pragma once
#include "Scene/SceneWick.h"

// The screen with the game's announcements.
class AnnounceScene : public SceneWick {
protected:
    void initUI() override;
    const char* music() const override;
};
