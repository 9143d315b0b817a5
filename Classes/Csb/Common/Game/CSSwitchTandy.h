#pragma once
#include "Module/UI/BaseCsb.h"

// A plain switch. A tap changes `*value`, which belongs to the owner of the switch; the owner also has to save it.
class CSSwitchTandy : public BaseCsb {
public:
    CSSwitchTandy(bool* value, engine::Node* layoutNode)
        : BaseCsb("menu_setting_switch.csb", layoutNode), _value(value) {}
    bool init() override;

private:
    bool* _value;
};
