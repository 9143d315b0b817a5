#include "Csb/Common/CSBtnReceive.h"

void CSBtnReceive::tapped() {
    getButtonWick(0)->lock(true);
    CommonButton::tapped();
}
