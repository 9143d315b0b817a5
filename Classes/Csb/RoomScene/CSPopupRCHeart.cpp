#include "Csb/RoomScene/CSPopupRCHeart.h"
#include "Csb/Common/CharaColors.h"
#include "engine/draw/Sprite.h"

using namespace engine;

void CSPopupRCHeart::updateUI(CharaType chara) {
    need<Sprite>(getCsb(), "heart03")->setPicture(picturesOf(chara) + "popup_RoomChara_heart03.png");
    for (const char* small : {"heart02_1", "heart02_2"})
        need<Sprite>(getCsb(), small)->setPicture(picturesOf(chara) + "popup_RoomChara_heart02.png");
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
    if (std::exchange(_isFilled, false)) gotoEndFrameAndPause("out");
}

void CSPopupRCHeart::fillBy(const std::string& animation, Ended ended) {
    _isFilled = true;
    playAnimation(animation, false, [this, ended = std::move(ended)] {
        playFilled();
        if (ended) ended();
    });
}
