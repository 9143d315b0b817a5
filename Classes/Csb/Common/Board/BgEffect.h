#pragma once
#include "Module/UI/SimpleCsb.h"

// The weather effect over the board, such as petals or snow. The player's low-load setting leaves it out.
class BgEffect : public engine::Node {
public:
    // Shows the effect of this group whose period is open now, if there is one. Group 0 has none: it is fair weather.
    void showGroup(int group);

private:
    SimpleCsb* _effect = nullptr;
};
