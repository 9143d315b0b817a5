#pragma once
#include "Module/UI/BaseCsb.h"

// The button that leads to the rooms, and hops while a visitor waits there. It only draws itself; its owner handles the
// tap.
class CSBtnHome : public BaseCsb {
public:
    explicit CSBtnHome(engine::Node* drawn) : BaseCsb("btn_home.csb", drawn) {}
    void setVisitorWaiting(bool isWaiting) { isWaiting ? playAnimation("come", true) : gotoStartFrameAndPause("come"); }
};
