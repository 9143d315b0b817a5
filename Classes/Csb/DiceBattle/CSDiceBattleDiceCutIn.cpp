#include "Csb/DiceBattle/CSDiceBattleDiceCutIn.h"
#include "engine/draw/Sprite.h"

using namespace engine;

bool CSDiceBattleDiceCutIn::init() {
    BaseCsb::init();
    for (std::size_t die = 0; die < _faces.size(); ++die) {
        const std::string number = std::to_string(die), place = "frame_" + number + "/Dice_" + number;
        auto* face = need<Sprite>(getCsb(), place);
        face->setPicture("dice_" + std::to_string(_faces[die]) + ".png");
    }
    return true;
}
