#pragma once
#include "Module/UI/BaseCsb.h"

// A plain switch that changes a flag of its owner's. The owner saves the flag.
class CSSwitchTandy : public BaseCsb {
public:
    CSSwitchTandy(bool* value, engine::Node* drawn) : BaseCsb("menu_setting_switch.csb", drawn), _value(value) {}
    bool init() override;

private:
    bool* _value;
};
