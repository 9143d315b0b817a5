#pragma once
#include "Module/UI/BaseCsb.h"

// The button that leads to the rooms. It only draws itself; its owner handles the tap.
class CSBtnHome : public BaseCsb {
public:
    explicit CSBtnHome(engine::Node* drawn) : BaseCsb("btn_home.csb", drawn) {}
    void playCharaCameToRoom() { playAnimation("come", true); }
};
