#include "Csb/Common/Game/CommonButton.h"

using namespace engine;

CommonButton::CommonButton(std::string file, std::string button, Node* layoutNode)
    : BaseCsb(std::move(file), layoutNode), _buttonName(std::move(button)) {}

bool CommonButton::init() {
    BaseCsb::init();
    addButton("//" + _buttonName, [this] { tapped(); });
    return true;
}

void CommonButton::tapped() { notify(onTap); }

void CommonButton::hide() {
    clearBtnFunc();
    playAnimation("out");
}
