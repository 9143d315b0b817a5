#pragma once
#include "Module/UI/SimpleCsb.h"

// The weather effect over the board, such as petals or snow. On slow phones, the player can turn it off.
class BgEffect : public engine::Node {
public:
    // A group has effects for different dates. Shows the group's effect for today, if there is one. Group 0 has none:
    // the weather is fair.
    void showWeather(int effectGroup);

private:
    SimpleCsb* _weather = nullptr;
};
