#pragma once
#include "Scene/SceneWick.h"

// Stands in for a board whose map cannot be loaded, and says so. From an event it leads to the land; without any land
// the game starts over.
class MissingBoardScene : public SceneWick {
public:
    void onEnterTransitionDidFinish() override;
};
