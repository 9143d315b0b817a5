#pragma once
#include "Csb/SugorokuScene/Map/CSCutin.h"

// A raccoon runs ahead through a tunnel, while the board is changed.
class CSCutinTandy : public CSCutin {
public:
    CSCutinTandy() : CSCutin("cut_tandy.csb") {}
    // `onCovered` has to replace the board.
    void doChangeMapAnimation(std::function<void()> onCovered, std::function<void()> onEnded = {});

private:
    void uncover(std::function<void()> onUncovered) override;
};
