#pragma once
#include "Module/UI/BaseCsb.h"

// A switch for one of the player's settings. A tap changes `*value`, which the owner has to save.
class CSSwitchTandy : public BaseCsb {
public:
    CSSwitchTandy(bool* value, engine::Node* layoutNode)
        : BaseCsb("menu_setting_switch.csb", layoutNode), _value(value) {}
    bool init() override;

private:
    bool* _value;
};
