#pragma once
#include "Csb/SugorokuScene/Map/CSCutin.h"

// The cut-in in which the whale swallows the party and spits it out somewhere else.
class CSCutinBlomp : public CSCutin {
public:
    CSCutinBlomp() : CSCutin("cut_blomp.csb") {}
    void doChangePosAnimation(Ended covered, Ended ended);
    void carryOff(Ended covered);  // stays closed, for a board that is then left

private:
    void swallow();
};
