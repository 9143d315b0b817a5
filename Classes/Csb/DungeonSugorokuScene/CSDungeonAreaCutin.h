#pragma once
#include "Module/UI/BaseCsb.h"

// The cut-in that announces the floor on which the party has arrived. It covers the board until it has been shown.
class CSDungeonAreaCutin : public BaseCsb {
public:
    explicit CSDungeonAreaCutin(std::string area) : BaseCsb("dungeon_area.csb"), _area(std::move(area)) {}
    bool init() override;
    void show(std::function<void()> ended);  // then removes itself

private:
    std::string _area;
};
