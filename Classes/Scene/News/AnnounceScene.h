#pragma once
#include "Scene/SceneWick.h"

// The game's news.
class AnnounceScene : public SceneWick {
public:
    void onEnter() override;

protected:
    void initUI() override;
};
