#pragma once
#include "Module/UI/SimpleCsb.h"

// What drifts over the board, such as petals or snow, where the area has it. Slow devices do without.
class BgEffect : public engine::Node {
public:
    // An effect that already shows stays when the next area has another one.
    void updateArea(int areaId);

private:
    SimpleCsb* _effect = nullptr;
};
