#pragma once
#include "Csb/SugorokuScene/Map/CSCutin.h"

// The whale breathes the party in and spits it out somewhere else.
class CSCutinBlomp : public CSCutin {
public:
    CSCutinBlomp() : CSCutin("cut_blomp.csb") {}
    void doChangePosAnimation(Ended covered, Ended ended = {});
};
