#pragma once
#include "Scene/SceneWick.h"

// The first screen for a new player, with the terms of use.
class InitialScene : public SceneWick {
protected:
    void initUI() override;
};
