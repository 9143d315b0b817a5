#pragma once
#include "Csb/Common/Game/CommonButton.h"

// Has a badge while sharing a picture would bring tickets.
class CSBtnCamera : public CommonButton {
public:
    explicit CSBtnCamera(engine::Node* layoutNode = nullptr)
        : CommonButton("btn_camera.csb", "btn_camera", layoutNode) {}
    bool init() override;
    void update(float seconds) override;

private:
    engine::Node* _rewardBadge = nullptr;
};
