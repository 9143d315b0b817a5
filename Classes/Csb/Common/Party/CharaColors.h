#pragma once
#include "DataModel/Party/CharaType.h"
#include "engine/base/Geometry.h"
#include <string>

namespace engine {
class Text;
}

// The colours of a traveller.
struct CharaColors {
    engine::Color background;   // the light colour
    engine::Color bar;          // for bars and texts
    engine::Color description;  // for longer texts on `ground`
    engine::Color tint;         // for tinting whole pictures
    engine::Color ground;       // a deep tone, for plates under texts in light ones
};

inline constexpr CharaColors guestColors{
    {201, 218, 235}, {82, 131, 186}, {146, 180, 215}, {82, 131, 186}, {43, 68, 97}};

// Any value outside the six travellers gets the guest colours.
CharaColors colorsOf(CharaType chara);
std::string picturesOf(CharaType chara);  // the folder of the pictures in her colours, ending in "/"

// Changes only the colours; the outline's width and the shadow's offset stay as in the layout.
void recolor(engine::Text* text, engine::Color letters, engine::Color outline, engine::Color shadow);
