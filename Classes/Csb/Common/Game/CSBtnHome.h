#pragma once
#include "Module/UI/BaseCsb.h"

// Leads to the player's rooms, and hops while a visitor waits there.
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
