#pragma once
#include "Module/UI/BaseCsb.h"

// A plain switch for a value that belongs to somebody else, who also saves it.
class CSSwitchTandy : public BaseCsb {
public:
    CSSwitchTandy(bool* value, engine::Node* drawn) : BaseCsb("menu_setting_switch.csb", drawn), _value(value) {}
    bool init() override;

private:
    bool* _value;
};
