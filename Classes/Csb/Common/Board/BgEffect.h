#pragma once
#include "Module/UI/SimpleCsb.h"

// The weather effect over the board, such as petals or snow. On slow phones, the player can turn this effect off.
class BgEffect : public engine::Node {
public:
    // Shows the effect whose period is open now, of this group in the master data. 0 shows none.
    void showWeather(int effectGroup);

private:
    SimpleCsb* _weather = nullptr;
};
