#include "Csb/Common/Game/CSBtnClose.h"

void CSBtnClose::tapped() {
    hide();
    CommonButton::tapped();
}
