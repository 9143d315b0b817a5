#pragma once
#include "DataModel/CharaDTO.h"
#include "engine/base/Geometry.h"

// The colours of a traveller's bars and texts; the last one is for texts on a dark ground.
struct CharaColors {
    engine::Color background, bar, description;
};

constexpr CharaColors colorsOf(CharaType chara) {
    constexpr CharaColors colors[] = {
        {{246, 190, 188}, {231, 82, 76}, {237, 125, 120}}, {{201, 218, 235}, {37, 105, 176}, {146, 180, 215}},
        {{164, 209, 157}, {74, 163, 60}, {164, 209, 157}}, {{170, 156, 198}, {87, 59, 143}, {170, 156, 198}},
        {{253, 236, 155}, {251, 171, 0}, {255, 172, 12}},  {{244, 157, 220}, {233, 59, 186}, {244, 157, 220}}};
    return colors[static_cast<int>(chara)];
}
