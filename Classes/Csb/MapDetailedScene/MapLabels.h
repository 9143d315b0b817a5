#pragma once
#include "Module/UI/BaseCsb.h"
#include "engine/ui/Text.h"

// A name on the map of a whole board.
class MapLabel : public BaseCsb {
public:
    void setDestName(const std::string& name) { engine::need<engine::Text>(getCsb(), "//Text_01")->setText(name); }

protected:
    using BaseCsb::BaseCsb;
};

// A town, with a pin.
class CSMapPoint : public MapLabel {
public:
    explicit CSMapPoint(engine::Node* drawn = nullptr) : MapLabel("map_point.csb", drawn) {}
};

// The land behind a tunnel.
class CSMapText : public MapLabel {
public:
    CSMapText() : MapLabel("map_text.csb") {}
};
