#pragma once
#include "Scene/SceneWick.h"

// The screen that the player sees instead of a board whose map cannot be loaded. Instead of an event's board, the
// player gets the main board. If the main board is missing, too, the game restarts.
class MissingBoardScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;
};
