#include "Csb/Common/Game/CSBtnCamera.h"
#include "GameManager.h"

using namespace engine;

bool CSBtnCamera::init() {
    CommonButton::init();
    _badge = find(getCsb(), "btn_camera/exclamation");
    setUpdating(_badge);
    return true;
}

void CSBtnCamera::update(float) { _badge->setVisible(game()->canShareIncentive()); }
