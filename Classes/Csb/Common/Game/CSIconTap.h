#pragma once
#include "Module/UI/BaseCsb.h"

class CSIconTap : public BaseCsb {
public:
    explicit CSIconTap(engine::Node* layoutNode) : BaseCsb("icon_tap.csb", layoutNode) {}
    void show() { playAnimation("in"); }
    void hide() { playAnimation("out"); }
};
