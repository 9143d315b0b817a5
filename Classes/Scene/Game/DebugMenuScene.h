#pragma once
#include "Scene/SceneWick.h"

// The developer's menu as a screen of its own. No screen of the game leads here.
class DebugMenuScene : public SceneWick {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;

protected:
    void initUI() override;
};
