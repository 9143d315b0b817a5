#include "Csb/Common/CommonButtons.h"
#include "GameManager.h"
#include "engine/draw/Sprite.h"

using namespace engine;

CommonButton::CommonButton(std::string file, std::string button, Node* drawn)
    : BaseCsb(std::move(file), drawn), _button(std::move(button)) {}

bool CommonButton::init() {
    BaseCsb::init();
    ButtonWick::initBtn();
    addButton(0, getCsb(), "//" + _button, [this] { tapped(); });
    return true;
}

void CommonButton::tapped() {
    if (auto run = onTap) run();
}

void CommonButton::hide() {
    clearBtnFunc();
    playAnimation("out");
}

void CSBtnClose::tapped() {
    hide();
    CommonButton::tapped();
}

void CSBtnCancel::tapped() {
    hide();
    CommonButton::tapped();
}

void CSBtnReceive::tapped() {
    getButtonWick(0)->lock(true);
    CommonButton::tapped();
}

bool CSBtnDecrease::init() {
    CommonButton::init();
    getCsb()->setVisible(false);
    return true;
}

void CSBtnDecrease::show() {
    if (getCsb()->isVisible()) return;
    getCsb()->setVisible(true);
    playAnimation("wait", true);
}

void CSBtnDecrease::hide() {
    getCsb()->setVisible(false);
    stopAnimation();
}

bool CSBtnCamera::init() {
    CommonButton::init();
    _warning = find(getCsb(), "btn_camera/exclamation");
    setUpdating(_warning);
    return true;
}

void CSBtnCamera::update(float) { _warning->setVisible(GameManager::getInstance()->canShareIncentive()); }

bool CSBtn::init() {
    CommonButton::init();
    setBtnImage(_label);
    return true;
}

void CSBtn::setBtnImage(const std::string& label) {
    if (!label.empty()) need<Sprite>(getCsb(), "btn/btn_text")->setPicture(label);
}
