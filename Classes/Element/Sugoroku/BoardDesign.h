#pragma once
#include "Service/Board/SugorokuGrid.h"
#include "engine/base/Geometry.h"
#include <functional>
#include <limits>

// How a board is drawn. Each kind of building has a tile number in the board's file.
struct BoardDesign {
    // The buildings with the tile numbers from `first` to `last`. In `folder`, 1.png shows the building with the number
    // `first`.
    struct Buildings {
        int first, last;
        std::string folder;
    };

    BoardType type = BoardType::Main;
    SugorokuGrid::Rules rules;                // which tiles are roads, and which squares stop the party
    std::set<std::string> grounds{"ground"};  // the tile sets for the ground
    std::vector<std::string> sheets;          // sprite sheets
    std::function<std::string(GimmickGID)> squarePicture;
    std::vector<Buildings> buildings;
    // Only these tile numbers are drawn beside the roads.
    int firstBuilding = 8, lastBuilding = std::numeric_limits<int>::max();
    int firstAd = 208;  // tiles with this number or a higher one are ads
    engine::Color background;

    static BoardDesign ofMainBoard(int areaId);
    static BoardDesign ofEvent(int eventId);
    static BoardDesign ofDungeon(int eventId);  // the floor on which the party is
};
