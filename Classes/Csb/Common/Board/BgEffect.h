#pragma once
#include "Module/UI/SimpleCsb.h"

// The weather effect over the board, such as petals or snow. The player's low-load setting leaves it out.
class BgEffect : public engine::Node {
public:
    // Shows the group's effect for the current date, if there is one. Group 0 is fair weather, without an effect.
    void showWeather(int effectGroup);

private:
    SimpleCsb* _effect = nullptr;
};
