#pragma once
#include "Csb/SugorokuScene/Map/CSCutin.h"

// The animation in which a whale swallows the party and spits it out somewhere else.
class CSCutinBlomp : public CSCutin {
public:
    CSCutinBlomp() : CSCutin("cut_blomp.csb") {}
    // For a way on the same board. `onCovered` is called while the animation hides the board, and has to show the party
    // at its new position.
    void doChangePosAnimation(std::function<void()> onCovered, std::function<void()> onEnded);
    // For a way to another board: this board stays covered until its scene is replaced.
    void coverUntilSceneChanges(std::function<void()> onCovered);

private:
    void showWhale();
};
