#pragma once
#include "Module/UI/SimpleCsb.h"

// The weather effect over the board, such as petals or snow. Low mode leaves it out.
class BgEffect : public engine::Node {
public:
    void showGroup(int group);  // of the effects that are open now; 0 is fair weather

private:
    SimpleCsb* _effect = nullptr;
};
