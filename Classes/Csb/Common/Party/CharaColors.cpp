#include "Csb/Common/Party/CharaColors.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

CharaColors colorsOf(CharaType chara) {
    constexpr CharaColors colors[] = {
        // A row for each character, in the order of CharaType: light, strong, description, tint, dark
        {{246, 190, 188}, {231, 82, 76}, {237, 125, 120}, {231, 82, 76}, {92, 33, 30}},
        {{201, 218, 235}, {37, 105, 176}, {146, 180, 215}, {37, 105, 176}, {24, 68, 114}},
        {{164, 209, 157}, {74, 163, 60}, {164, 209, 157}, {74, 163, 60}, {41, 91, 34}},
        {{170, 156, 198}, {87, 59, 143}, {170, 156, 198}, {87, 59, 143}, {65, 44, 107}},
        {{253, 236, 155}, {251, 171, 0}, {255, 172, 12}, {255, 162, 0}, {100, 68, 0}},
        {{244, 157, 220}, {233, 59, 186}, {244, 157, 220}, {233, 59, 186}, {128, 32, 102}}};
    const auto index = static_cast<std::size_t>(chara);
    return index < std::size(colors) ? colors[index] : neutralColors;
}

std::string pictureFolderOf(CharaType chara) {
    return "material/CharaSelect/" + PWUtils::StringUtil::padded(idOf(chara), 2) + "/";
}

void recolor(Text* text, const TextColors& colors) {
    text->setTextColor(colors.letters);
    text->setOutline(colors.outline, text->outlineWidth());
    if (auto newShadow = text->shadow()) {  // shadow() returns a copy
        newShadow->color = colors.shadow;
        text->setShadow(newShadow);
    }
}
