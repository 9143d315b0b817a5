#pragma once
#include "Module/UI/BaseCsb.h"

// Covers the board with the name of the floor on which the party has arrived.
class CSDungeonAreaCutin : public BaseCsb {
public:
    explicit CSDungeonAreaCutin(std::string area) : BaseCsb("dungeon_area.csb"), _area(std::move(area)) {}
    bool init() override;
    void show(std::function<void()> onEnded);  // removes this node at the end

private:
    std::string _area;
};
