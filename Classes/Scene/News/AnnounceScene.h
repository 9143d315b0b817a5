#pragma once
#include "Scene/SceneWick.h"

// The game's announcements. The music of the previous screen plays on.
class AnnounceScene : public SceneWick {
protected:
    void initUI() override;
};
