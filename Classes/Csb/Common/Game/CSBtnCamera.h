#pragma once
#include "Csb/Common/Game/CommonButton.h"

// The camera button. It shows a badge while the player would receive tickets for sharing a picture.
class CSBtnCamera : public CommonButton {
public:
    explicit CSBtnCamera(engine::Node* layoutNode = nullptr)
        : CommonButton("btn_camera.csb", "btn_camera", layoutNode) {}
    bool init() override;
    void update(float seconds) override;

private:
    engine::Node* _rewardBadge = nullptr;
};
