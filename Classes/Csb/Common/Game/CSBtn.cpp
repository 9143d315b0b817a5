#include "Csb/Common/Game/CSBtn.h"
#include "engine/draw/Sprite.h"

using namespace engine;

bool CSBtn::init() {
    CommonButton::init();
    setBtnImage(_label);
    return true;
}

void CSBtn::setBtnImage(const std::string& label) {
    if (!label.empty()) need<Sprite>(getCsb(), "btn/btn_text")->setPicture(label);
}
