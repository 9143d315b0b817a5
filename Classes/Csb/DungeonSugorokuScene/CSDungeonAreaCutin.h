#pragma once
#include "Module/UI/BaseCsb.h"

// Covers the board while the name of the floor is shown on which the party has arrived.
class CSDungeonAreaCutin : public BaseCsb {
public:
    explicit CSDungeonAreaCutin(std::string area) : BaseCsb("dungeon_area.csb"), _area(std::move(area)) {}
    bool init() override;
    void show(std::function<void()> ended);  // at its end, removes this node and calls `ended`

private:
    std::string _area;
};
