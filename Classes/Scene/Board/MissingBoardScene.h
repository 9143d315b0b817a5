#pragma once
#include "Scene/SceneWick.h"

// The screen that the player sees instead of a board whose map cannot be loaded. From an event, it leads to the land's
// board. If that is missing, too, the game restarts.
class MissingBoardScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;
};
