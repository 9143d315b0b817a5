#pragma once
#include "Scene/SceneWick.h"

// Opens in place of a board whose map cannot be loaded. An alert leads to the main board or, if its map is the missing
// one, restarts the game.
class MissingBoardScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;
};
