#pragma once
#include "Csb/SugorokuScene/Map/CSCutin.h"

// The cut-in in which the raccoon runs ahead through a tunnel.
class CSCutinTandy : public CSCutin {
public:
    CSCutinTandy() : CSCutin("cut_tandy.csb") {}
    void doChangeMapAnimation(Ended covered, Ended ended = {});

private:
    void open(Ended opened) override;
};
