#pragma once
#include "Module/UI/SimpleCsb.h"

// The weather effect over the board, such as petals or snow, in areas that have one. Low mode leaves it out.
class BgEffect : public engine::Node {
public:
    // Adds or removes the effect. One that is already showing is kept even if the new area has a different one.
    void updateArea(int areaId);

private:
    SimpleCsb* _effect = nullptr;
};
