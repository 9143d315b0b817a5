#pragma once
#include "Service/Board/SugorokuGrid.h"
#include "engine/base/Geometry.h"
#include <functional>
#include <limits>

// How a board is drawn, and on which squares the party stops even if it has steps left.
struct BoardDesign {
    // For the tile numbers from `first` to `last`, `folder` has the pictures 1.png, 2.png...
    struct Buildings {
        int first, last;
        std::string folder;
    };

    BoardType type = BoardType::Main;
    SugorokuGrid::Rules rules;                // which tiles are roads, and which squares stop the party
    std::set<std::string> grounds{"ground"};  // names of tile sets
    std::vector<std::string> sheets;
    std::function<std::string(GimmickGID)> squarePicture;
    std::vector<Buildings> buildings;
    // Only these tile numbers are drawn beside the roads.
    int firstBuilding = 8, lastBuilding = std::numeric_limits<int>::max();
    int firstAd = 208;  // a tile number
    engine::Color background;

    static BoardDesign ofMainBoard(int areaId);
    static BoardDesign ofEvent(int eventId);
    static BoardDesign ofDungeon(int eventId);  // the party's floor
};
