#pragma once
#include "Module/UI/BaseCsb.h"
#include "engine/ui/Text.h"

// A town on a map, with its name; the destination has a flag.
class CSMapPoint : public BaseCsb {
public:
    explicit CSMapPoint(engine::Node* drawn = nullptr) : BaseCsb("map_point.csb", drawn) {}
    void setDestName(const std::string& name) { engine::need<engine::Text>(getCsb(), "//Text_01")->setText(name); }
};
