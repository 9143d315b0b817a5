#include "Csb/Common/Game/CSBtnDecrease.h"

bool CSBtnDecrease::init() {
    CommonButton::init();
    getCsb()->setVisible(false);
    return true;
}

void CSBtnDecrease::show() {
    if (getCsb()->isVisible()) return;
    getCsb()->setVisible(true);
    loopAnimation("wait");
}

void CSBtnDecrease::hide() {
    getCsb()->setVisible(false);
    stopAnimation();
}
