#include "Csb/Common/Game/CSBtnCamera.h"
#include "GameManager.h"

using namespace engine;

bool CSBtnCamera::init() {
    CommonButton::init();
    _rewardBadge = find(getCsb(), "btn_camera/exclamation");
    setUpdating(_rewardBadge);
    return true;
}

void CSBtnCamera::update(float) { _rewardBadge->setVisible(game()->canShareIncentive()); }
