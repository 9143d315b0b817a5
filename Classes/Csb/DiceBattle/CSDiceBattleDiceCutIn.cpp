#include "Csb/DiceBattle/CSDiceBattleDiceCutIn.h"
#include "engine/draw/Sprite.h"

using namespace engine;

bool CSDiceBattleDiceCutIn::init() {
    BaseCsb::init();
    for (std::size_t die = 0; die < _faces.size(); ++die) {
        const std::string place = _faces.size() == 1 ? "Dice" : "Dice_" + std::to_string(die);
        for (auto [sprite, look] : {std::pair{"_01", ".png"}, {"_02", ".png"}, {"_ef", "_ef.png"}}) {
            const std::string path = "//" + place + sprite;
            const std::string picture = "DG_Dice0" + std::to_string(_faces[die]) + look;
            need<Sprite>(getCsb(), path)->setPicture(picture);
        }
    }
    return true;
}
