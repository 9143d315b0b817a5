#include "Csb/Common/Game/CommonButton.h"

using namespace engine;

CommonButton::CommonButton(std::string file, std::string button, Node* drawn)
    : BaseCsb(std::move(file), drawn), _button(std::move(button)) {}

bool CommonButton::init() {
    BaseCsb::init();
    addButton("//" + _button, [this] { tapped(); });
    return true;
}

void CommonButton::tapped() { notify(onTap); }

void CommonButton::hide() {
    clearBtnFunc();
    playAnimation("out");
}
