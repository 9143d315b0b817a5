#pragma once
#include "DataModel/Party/CharaDTO.h"
#include "engine/base/Geometry.h"
#include <string>

namespace engine {
class Text;
}

// The colours of a traveller.
struct CharaColors {
    engine::Color background;   // her light one
    engine::Color bar;          // of bars and texts
    engine::Color description;  // of texts on a dark ground
    engine::Color tint;         // of whole pictures
};

inline constexpr CharaColors guestColors{{201, 218, 235}, {82, 131, 186}, {146, 180, 215}, {82, 131, 186}};

// Whoever is none of the six gets those of a guest.
CharaColors colorsOf(CharaType chara);
std::string picturesOf(CharaType chara);  // the folder of those that are drawn in her colours, with its "/"

// The outline keeps the width, and the shadow the place, that the layout gave them.
void recolor(engine::Text* text, engine::Color letters, engine::Color outline, engine::Color shadow);
