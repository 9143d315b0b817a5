#pragma once
#include "Csb/SugorokuScene/Map/CSCutin.h"

// The animation in which a whale swallows the party and spits it out somewhere else.
class CSCutinBlomp : public CSCutin {
public:
    CSCutinBlomp() : CSCutin("cut_blomp.csb") {}
    // Use this if the party stays on the same board. `onCovered` is called while the animation hides the board, and has
    // to move the party.
    void doChangePosAnimation(std::function<void()> onCovered, std::function<void()> onEnded);
    // Use this if the party goes to another board. `onCovered` has to start the change to that board's scene. This
    // board stays covered until its scene is replaced.
    void coverUntilSceneChanges(std::function<void()> onCovered);

private:
    void showWhale();  // shows the whale, and plays its voice
};
