#include "Csb/Common/Shop/CSPopupBonusBase.h"

using namespace engine;

void CSPopupBonusBase::addBtnEvent() {
    addButton(0, getCsb(), "//btn_close", [this] { hide(onClose); });
}
