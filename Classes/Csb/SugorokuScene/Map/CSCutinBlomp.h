#pragma once
#include "Csb/SugorokuScene/Map/CSCutin.h"

// A whale swallows the party and spits it out somewhere else.
class CSCutinBlomp : public CSCutin {
public:
    CSCutinBlomp() : CSCutin("cut_blomp.csb") {}
    // On the same board. `onCovered` has to move the party.
    void doChangePosAnimation(std::function<void()> onCovered, std::function<void()> onEnded);
    // To another board. `onCovered` has to start the change to its scene.
    void coverUntilSceneChanges(std::function<void()> onCovered);

private:
    void showWhale();
};
