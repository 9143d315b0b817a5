#pragma once
#include "Csb/SugorokuScene/Map/CSCutin.h"

// The animation in which a whale swallows the party and spits it out somewhere else.
class CSCutinBlomp : public CSCutin {
public:
    CSCutinBlomp() : CSCutin("cut_blomp.csb") {}
    // Use this if the party stays on the same board. `onCovered` has to move the party.
    void doChangePosAnimation(std::function<void()> onCovered, std::function<void()> onEnded);
    // Use this if the party goes to another board. `onCovered` has to start the change to that board's scene.
    void coverUntilSceneChanges(std::function<void()> onCovered);

private:
    void showWhale();
};
