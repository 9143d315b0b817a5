#pragma once
#include "Module/UI/SimpleCsb.h"

// The weather effect over the board, such as petals or snow. On slow phones, the player can turn it off.
class BgEffect : public engine::Node {
public:
    void showWeather(int effectGroup);  // shows the group's effect for today; 0 is fair weather

private:
    SimpleCsb* _weather = nullptr;
};
