#pragma once
#include "Csb/Common/Game/CommonButton.h"

// The camera button. It shows a badge while sharing a picture is rewarded.
class CSBtnCamera : public CommonButton {
public:
    explicit CSBtnCamera(engine::Node* drawn = nullptr) : CommonButton("btn_camera.csb", "btn_camera", drawn) {}
    bool init() override;
    void update(float seconds) override;

private:
    engine::Node* _warning = nullptr;
};
