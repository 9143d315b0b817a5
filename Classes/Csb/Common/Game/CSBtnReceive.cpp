#include "Csb/Common/Game/CSBtnReceive.h"

void CSBtnReceive::tapped() {
    getButtonWick("//btn_get")->lock(/*showsLockedPicture=*/true);
    CommonButton::tapped();
}
