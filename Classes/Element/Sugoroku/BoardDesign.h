#pragma once
#include "Service/Board/SugorokuGrid.h"
#include "engine/base/Geometry.h"
#include <functional>
#include <limits>

// The design of one board: how its tiles are numbered, where its pictures are, and its background colour.
struct BoardDesign {
    struct Buildings {
        int first, last;     // tile numbers
        std::string folder;  // holds their pictures: 1.png is that of the first
    };

    BoardType type = BoardType::Land;
    SugorokuGrid::Rules rules;
    std::set<std::string> grounds{"ground"};  // the tile sets of the ground layer
    std::vector<std::string> sheets;          // the sprite sheets with the pictures
    std::function<std::string(GimmickGID)> squarePicture;
    std::vector<Buildings> buildings;
    // Objects with other tile numbers are not drawn.
    int firstBuilding = 8, lastBuilding = std::numeric_limits<int>::max();
    int firstAd = 208;  // from this tile number on, a building is an ad
    engine::Color background;

    static BoardDesign ofLand(int areaId);
    static BoardDesign ofEvent(int eventId);
    static BoardDesign ofDungeon(int eventId);  // the design of the party's current floor
};
