#pragma once
#include "Module/UI/SimpleCsb.h"

// The weather effect over the board, such as petals or snow. On slow phones, the player can turn this effect off.
class BgEffect : public engine::Node {
public:
    void showWeather(int effectGroup);  // shows the animation that this group of effects has for today; 0 shows none

private:
    SimpleCsb* _weather = nullptr;
};
