#pragma once
#include "DataModel/CharaDTO.h"
#include "engine/base/Geometry.h"

// The colours of a traveller's bars and texts.
struct CharaColors {
    engine::Color background, bar;
};

constexpr CharaColors colorsOf(CharaType chara) {
    constexpr CharaColors colors[] = {{{246, 190, 188}, {231, 82, 76}}, {{201, 218, 235}, {37, 105, 176}},
                                      {{164, 209, 157}, {74, 163, 60}}, {{170, 156, 198}, {87, 59, 143}},
                                      {{253, 236, 155}, {251, 171, 0}}, {{244, 157, 220}, {233, 59, 186}}};
    return colors[static_cast<int>(chara)];
}
