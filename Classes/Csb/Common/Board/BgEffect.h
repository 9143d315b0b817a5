#pragma once
#include "Module/UI/SimpleCsb.h"

// The weather over the board, such as petals or snow. The player can turn it off for a slow phone.
class BgEffect : public engine::Node {
public:
    // A group in the master data has effects for different periods; the group 0 has none.
    void showWeather(int effectGroup);

private:
    SimpleCsb* _weather = nullptr;
};
