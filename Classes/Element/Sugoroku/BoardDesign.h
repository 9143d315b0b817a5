#pragma once
#include "Service/Board/SugorokuGrid.h"
#include "engine/base/Geometry.h"
#include <functional>
#include <limits>

// The design of one board: how its tiles are numbered, where its pictures are, and its background colour.
struct BoardDesign {
    struct Buildings {
        int first, last;
        std::string folder;  // the buildings' pictures, from 1.png on
    };

    BoardType type = BoardType::Land;
    SugorokuGrid::Rules rules;
    std::set<std::string> grounds{"ground"};  // the tile sets of the ground layer
    std::vector<std::string> sheets;
    std::function<std::string(GimmickGID)> squarePicture;
    std::vector<Buildings> buildings;
    int firstBuilding = 8, lastBuilding = std::numeric_limits<int>::max();  // other objects are not drawn
    int firstAd = 208;
    engine::Color background;

    static BoardDesign ofLand(int areaId);
    static BoardDesign ofEvent(int eventId);
    static BoardDesign ofDungeon(int eventId);  // for the party's current floor
};
