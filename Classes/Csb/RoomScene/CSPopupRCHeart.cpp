#include "Csb/RoomScene/CSPopupRCHeart.h"
#include "Csb/Common/Party/CharaColors.h"
#include "engine/draw/Sprite.h"

using namespace engine;

void CSPopupRCHeart::updateUI(CharaType chara) {
    std::string large = pictureFolderOf(chara) + "popup_RoomChara_heart03.png";
    std::string small = pictureFolderOf(chara) + "popup_RoomChara_heart02.png";
    need<Sprite>(getCsb(), "heart03")->setPicture(large);
    need<Sprite>(getCsb(), "heart02_1")->setPicture(small);
    need<Sprite>(getCsb(), "heart02_2")->setPicture(small);
}

void CSPopupRCHeart::playDefault() {
    _isFilled = false;
    gotoStartFrameAndPause("default");
}

void CSPopupRCHeart::playFilled() {
    _isFilled = true;
    gotoStartFrameAndPause("default_02");
}

void CSPopupRCHeart::playKickOut() {
    if (_isFilled) gotoEndFrameAndPause("out");
    _isFilled = false;
}

void CSPopupRCHeart::playFilling(const std::string& animation, Ended ended) {
    _isFilled = true;
    playAnimation(animation, [this, ended = std::move(ended)] {
        playFilled();
        if (ended) ended();
    });
}
