#pragma once
#include "Csb/SugorokuScene/Map/CSCutin.h"

// The animation in which a whale swallows the party and spits it out somewhere else.
class CSCutinBlomp : public CSCutin {
public:
    CSCutinBlomp() : CSCutin("cut_blomp.csb") {}
    void doChangePosAnimation(Ended covered, Ended ended);
    void carryOff(Ended covered);  // to another board: this one stays covered until its scene is replaced

private:
    void swallow();
};
