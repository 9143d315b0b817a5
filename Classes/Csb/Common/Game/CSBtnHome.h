#pragma once
#include "Module/UI/BaseCsb.h"

// The button that leads to the rooms. It hops while a visitor waits there. Its owner handles the tap.
class CSBtnHome : public BaseCsb {
public:
    explicit CSBtnHome(engine::Node* drawn) : BaseCsb("btn_home.csb", drawn) {}
    void setVisitorWaiting(bool isWaiting) {
        if (isWaiting)
            playAnimation("come", true);
        else
            gotoStartFrameAndPause("come");
    }
};
