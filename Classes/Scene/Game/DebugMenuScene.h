#pragma once
#include "Scene/SceneWick.h"

// The developer's menu. Only the button DEBUG leads here, which players never see.
class DebugMenuScene : public SceneWick {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;

protected:
    void initUI() override;
};
