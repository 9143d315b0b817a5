#pragma once
#include "Module/UI/BaseCsb.h"

// The icon that prompts the player to tap.
class CSIconTap : public BaseCsb {
public:
    explicit CSIconTap(engine::Node* drawn) : BaseCsb("icon_tap.csb", drawn) {}
    void show() { playAnimation("in"); }
    void hide() { playAnimation("out"); }
};
