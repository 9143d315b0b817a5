#pragma once
#include "Module/UI/BaseCsb.h"
#include "engine/ui/Text.h"

// The label on the overview map that names the area behind a tunnel.
class CSMapText : public BaseCsb {
public:
    CSMapText() : BaseCsb("map_text.csb") {}
    void setDestName(const std::string& name) { engine::need<engine::Text>(getCsb(), "//Text_01")->setText(name); }
};
