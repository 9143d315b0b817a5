#pragma once
#include "Service/Board/SugorokuGrid.h"
#include "engine/base/Geometry.h"
#include <functional>
#include <limits>

// The design of one board: how its tiles are numbered, where its pictures are, and its background colour.
struct BoardDesign {
    // Buildings with these tile numbers have their pictures in this folder: 1.png shows the first of them.
    struct Buildings {
        int first, last;
        std::string folder;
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

    static BoardDesign ofLand(int areaId);      // the design of an ordinary board
    static BoardDesign ofEvent(int eventId);    // the design of an event's board
    static BoardDesign ofDungeon(int eventId);  // the design of the party's current floor
};
