#pragma once
#include "Csb/SugorokuScene/Map/CSCutin.h"

// A whale swallows the party and spits it out somewhere else.
class CSCutinBlomp : public CSCutin {
public:
    CSCutinBlomp() : CSCutin("cut_blomp.csb") {}
    // For a move on the same board, which `onCovered` has to make.
    void doChangePosAnimation(std::function<void()> onCovered, std::function<void()> onEnded);
    // For a move to another board: `onCovered` has to start the change to its scene.
    void coverUntilSceneChanges(std::function<void()> onCovered);

private:
    void showWhale();
};
