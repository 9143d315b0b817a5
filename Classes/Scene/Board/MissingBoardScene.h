#pragma once
#include "Scene/SceneWick.h"

// Shown instead of a board whose map cannot be loaded. From an event it leads to the land's board; if that is missing
// too, the game restarts.
class MissingBoardScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;
};
