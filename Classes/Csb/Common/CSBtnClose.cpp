#include "Csb/Common/CSBtnClose.h"

void CSBtnClose::tapped() {
    hide();
    CommonButton::tapped();
}
