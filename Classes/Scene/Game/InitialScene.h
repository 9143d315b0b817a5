#pragma once
#include "Scene/SceneWick.h"

// The first screen that a new player sees, with the terms of use and the way into the game.
class InitialScene : public SceneWick {
protected:
    void initUI() override;
};
