#include "Csb/RoomScene/CSPopupRCName.h"
#include "Csb/Common/Party/CharaColors.h"
#include "Utils/StringUtil.h"
#include "engine/draw/Sprite.h"

using namespace engine;

bool CSPopupRCName::init() {
    BaseCsb::init();
    loopAnimation("wait");
    return true;
}

void CSPopupRCName::updateUI(CharaType chara) { setPlatePictures(pictureFolderOf(chara), "CharaSelect_name.png"); }

void CSPopupRCName::updateUI(SubCharaType chara) {
    constexpr int firstNumber = 7;  // the pictures 1 to 6 are for the characters of the party
    const std::string number = PWUtils::StringUtil::padded(firstNumber + static_cast<int>(chara), 2);
    setPlatePictures("material/CharaSelect/sub_chara/", "name_" + number + ".png");
}

void CSPopupRCName::setPlatePictures(const std::string& folder, const std::string& nameFile) {
    auto* plate = need<Sprite>(getCsb(), "nameBG_01");
    plate->setPicture(folder + "CharaSelect_nameBG_01.png");
    need<Sprite>(plate, "nameBG_02")->setPicture(folder + "CharaSelect_nameBG_02.png");
    need<Sprite>(plate, "nameBG_03")->setPicture(folder + "CharaSelect_nameBG_03.png");
    need<Sprite>(plate, "name")->setPicture(folder + nameFile);
}
