#include "Csb/Common/Game/CSBtnCancel.h"

void CSBtnCancel::tapped() {
    hide();
    CommonButton::tapped();
}
