#pragma once
#include "Csb/SugorokuScene/Map/CSCutin.h"

// The raccoon runs ahead through the tunnel.
class CSCutinTandy : public CSCutin {
public:
    CSCutinTandy() : CSCutin("cut_tandy.csb") {}
    void doChangeMapAnimation(Ended covered, Ended ended = {});

private:
    void open(Ended opened) override;
};
