#pragma once
#include "Module/UI/SimpleCsb.h"

// The weather effect over the board, such as petals or snow. On slow phones, the player can turn this effect off.
class BgEffect : public engine::Node {
public:
    // In the master data, a group contains effects for different periods. The group 0 has none.
    void showWeather(int effectGroup);

private:
    SimpleCsb* _weather = nullptr;
};
