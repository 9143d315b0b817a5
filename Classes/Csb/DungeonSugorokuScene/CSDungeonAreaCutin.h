#pragma once
#include "Module/UI/BaseCsb.h"

// Covers the board and shows the name of the floor on which the party has arrived.
class CSDungeonAreaCutin : public BaseCsb {
public:
    explicit CSDungeonAreaCutin(std::string area) : BaseCsb("dungeon_area.csb"), _area(std::move(area)) {}
    bool init() override;
    void show(std::function<void()> onEnded);  // plays the animation, removes this node, and calls `onEnded`

private:
    std::string _area;
};
