#include "Csb/Common/Game/CSBtnReceive.h"

void CSBtnReceive::tapped() {
    getButtonWick(0)->lock(true);
    CommonButton::tapped();
}
