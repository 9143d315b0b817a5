#pragma once
#include "Csb/SugorokuScene/Map/CSCutin.h"

// The animation in which a raccoon runs ahead through a tunnel, while the board is changed.
class CSCutinTandy : public CSCutin {
public:
    CSCutinTandy() : CSCutin("cut_tandy.csb") {}
    void doChangeMapAnimation(Ended covered, Ended ended = {});

private:
    void open(Ended opened) override;
};
