#pragma once
#include "Element/Sugoroku/SugorokuGrid.h"
#include "engine/base/Geometry.h"
#include <functional>
#include <limits>

// What a board has of its own: how its tiles are numbered, where its pictures lie, and the colour around it.
struct BoardDesign {
    struct Buildings {
        int first, last;
        std::string folder;  // 1.png is the first
    };

    BoardType type = BoardType::Land;
    SugorokuGrid::Rules rules;
    std::set<std::string> grounds{"ground"};  // the tile sets that cover it
    std::vector<std::string> sheets;
    std::function<std::string(GimmickGID)> squarePicture;
    std::vector<Buildings> buildings;
    int firstBuilding = 8, lastBuilding = std::numeric_limits<int>::max();  // other objects are not drawn
    int firstAd = 208;
    engine::Color background;

    static BoardDesign ofLand(int areaId);
    static BoardDesign ofEvent(int eventId);
    static BoardDesign ofDungeon(int eventId);  // of the floor where the party is
};
