#include "Csb/DiceBattle/CSDiceBattleDiceCutIn.h"
#include "engine/draw/Sprite.h"

using namespace engine;

// Shows the dice that the player has thrown. Each consists of three pictures: the face (01), a copy that flashes when
// the die lands (02), and a glow (ef).
bool CSDiceBattleDiceCutIn::init() {
    BaseCsb::init();
    for (std::size_t die = 0; die < _faces.size(); ++die) {
        // With two dice, the nodes are named "Dice_0_01" instead of "Dice_01".
        const std::string number = _faces.size() == 1 ? "" : std::to_string(die) + "_";
        const std::string picture = "DG_Dice0" + std::to_string(_faces[die]);
        need<Sprite>(getCsb(), "//Dice_" + number + "01")->setPicture(picture + ".png");
        need<Sprite>(getCsb(), "//Dice_" + number + "02")->setPicture(picture + ".png");
        need<Sprite>(getCsb(), "//Dice_" + number + "ef")->setPicture(picture + "_ef.png");
    }
    return true;
}
