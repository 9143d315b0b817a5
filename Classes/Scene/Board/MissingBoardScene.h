#pragma once
#include "Scene/SceneWick.h"

// Opens in place of a board whose map cannot be loaded. An alert says so, and leads from an event's board to the main
// board. If the map of the main board is missing, the alert restarts the game.
class MissingBoardScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;
};
