#pragma once
#include "DataModel/Party/CharaType.h"
#include "engine/base/Geometry.h"
#include <string>

namespace engine {
class Text;
}

struct CharaColors {
    engine::Color light;        // for backgrounds, and for texts with an outline or on a dark plate
    engine::Color strong;       // for bars, and for the outlines of texts
    engine::Color description;  // for longer texts on a dark plate
    engine::Color tint;
    engine::Color dark;  // for the plates behind light texts
};

inline constexpr CharaColors neutralColors{
    {201, 218, 235}, {82, 131, 186}, {146, 180, 215}, {82, 131, 186}, {43, 68, 97}};

// neutralColors if `chara` is not in the party.
CharaColors colorsOf(CharaType chara);
// With pictures in the character's colours; ends in "/".
std::string pictureFolderOf(CharaType chara);

struct TextColors {
    engine::Color letters, outline, shadow;
};
// Keeps the outline's width and the shadow's offset.
void recolor(engine::Text* text, const TextColors& colors);
