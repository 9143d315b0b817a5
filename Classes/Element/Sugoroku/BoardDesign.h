#pragma once
#include "Service/Board/SugorokuGrid.h"
#include "engine/base/Geometry.h"
#include <functional>
#include <limits>

// How a board is drawn: the numbers of its tiles, the files with its pictures, and its background colour. Each kind of
// building has a tile number in the board's file.
struct BoardDesign {
    // The buildings with the tile numbers from `first` to `last`. `folder` has their pictures: 1.png shows the building
    // with the number `first`.
    struct Buildings {
        int first, last;
        std::string folder;
    };

    BoardType type = BoardType::Main;
    SugorokuGrid::Rules rules;                // says which tiles are roads, and which squares stop the party
    std::set<std::string> grounds{"ground"};  // the names of the tile sets with which the ground is drawn
    std::vector<std::string> sheets;          // the sprite sheets that have the pictures
    std::function<std::string(GimmickGID)> squarePicture;  // returns the picture file for this kind of square
    std::vector<Buildings> buildings;
    // Only the tile numbers from `firstBuilding` to `lastBuilding` are drawn beside the roads.
    int firstBuilding = 8, lastBuilding = std::numeric_limits<int>::max();
    int firstAd = 208;  // tiles with this number or a higher one are ads
    engine::Color background;

    static BoardDesign ofMainBoard(int areaId);
    static BoardDesign ofEvent(int eventId);
    static BoardDesign ofDungeon(int eventId);  // returns the design of the floor on which the party is
};
