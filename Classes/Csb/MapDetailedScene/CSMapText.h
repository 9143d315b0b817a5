#pragma once
#include "Module/UI/BaseCsb.h"
#include "engine/ui/Text.h"

// Names the area to which a tunnel leads.
class CSMapText : public BaseCsb {
public:
    CSMapText() : BaseCsb("map_text.csb") {}
    void setDestName(const std::string& name) { engine::need<engine::Text>(getCsb(), "//Text_01")->setText(name); }
};
