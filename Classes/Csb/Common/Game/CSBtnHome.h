#pragma once
#include "Module/UI/BaseCsb.h"

// The look of the button that leads to the rooms. Its owner says what a tap does.
class CSBtnHome : public BaseCsb {
public:
    explicit CSBtnHome(engine::Node* drawn) : BaseCsb("btn_home.csb", drawn) {}
    void playCharaCameToRoom() { playAnimation("come", true); }
};
