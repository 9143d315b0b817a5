#pragma once
#include "Scene/SceneWick.h"

// The debug menu as a screen of its own. Only the DEBUG button leads here.
class DebugMenuScene : public SceneWick {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;

protected:
    void initUI() override;
};
