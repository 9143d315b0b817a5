#pragma once
#include "Module/UI/BaseCsb.h"

// The button that leads to the player's rooms. It hops while a visitor waits in a room. The screen decides what a tap
// does.
class CSBtnHome : public BaseCsb {
public:
    explicit CSBtnHome(engine::Node* layoutNode) : BaseCsb("btn_home.csb", layoutNode) {}
    void setVisitorWaiting(bool isWaiting) {
        if (isWaiting)
            loopAnimation("come");
        else
            gotoStartFrameAndPause("come");
    }
};
