#include "Csb/Common/Game/CSBtnCamera.h"
#include "GameManager.h"

using namespace engine;

bool CSBtnCamera::init() {
    CommonButton::init();
    _warning = find(getCsb(), "btn_camera/exclamation");
    setUpdating(_warning);
    return true;
}

void CSBtnCamera::update(float) { _warning->setVisible(game()->canShareIncentive()); }
