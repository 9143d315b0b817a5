#pragma once
#include "Module/UI/BaseCsb.h"
#include "engine/ui/Text.h"

// A town on a map.
class CSMapPoint : public BaseCsb {
public:
    explicit CSMapPoint(engine::Node* layoutNode = nullptr) : BaseCsb("map_point.csb", layoutNode) {}
    void setDestName(const std::string& name) { engine::need<engine::Text>(getCsb(), "//Text_01")->setText(name); }
};
