#pragma once
#include "Scene/SceneWick.h"

// The screen with the game's announcements. It has no music of its own: that of the screen before goes on.
class AnnounceScene : public SceneWick {
protected:
    void initUI() override;
};
