#include "Csb/Common/CSBtnCancel.h"

void CSBtnCancel::tapped() {
    hide();
    CommonButton::tapped();
}
