#pragma once
#include "Service/Board/Road.h"
#include "Service/Board/Squares.h"
#include "engine/world/TileMap.h"
#include <map>
#include <optional>
#include <set>

// A square of the board: its piece of road, and its effect.
struct SquareInfo {
    int roadTile = 0;  // the number of the road's tile: see Road.h
    GimmickGID kind = GimmickGID::None;
    engine::Properties properties;              // what the map file says of the square
    std::map<CaravanDirection, IntVec2> links;  // the neighbouring squares, by the direction to them
};

// One end of a tunnel. The other end has the same tunnelId, and is on the board of the area `otherAreaId`.
struct TunnelInfo {
    IntVec2 at;  // the square in front of the tunnel
    int otherAreaId, tunnelId;
    std::optional<CaravanDirection> side;  // on which side of the square the tunnel lies; nullopt: the map does not say

    // The direction of an arrow that points at the tunnel.
    CaravanDirection arrowDirection() const { return side.value_or(CaravanDirection::UpperLeft); }
    // The direction in which a party comes out of the tunnel.
    CaravanDirection exitDirection() const { return side ? Road::opposite(*side) : CaravanDirection::LowerLeft; }
};

// A straight part of a walk.
struct MoveActionInfo {
    int squares;
    CaravanDirection direction;
    int endTile;  // the last road tile of this part of the walk or, if a tunnel is ahead, the tile of its entrance
    bool operator==(const MoveActionInfo&) const = default;
};

// The roads and squares of one board, read from its map file. This class calculates where the party walks after a throw
// of the die, but neither draws the board nor stores where the party is.
class SugorokuGrid {
public:
    struct Rules {
        // The map file's numbers of the first road tile, the first kind of square, and the tunnel. Event boards have
        // other numbers than the main boards. By the difference, this class converts them to the numbers that Road and
        // GimmickGID use.
        int firstRoad = mainFirstRoad, firstSquare = mainFirstSquare, tunnelSquare = 20;
        std::set<GimmickGID> stops = {};  // the squares that stop the party on its way
        int destination = 0;              // the town where the current trip ends, by its destination id; 0: no trip

        static constexpr int mainFirstRoad = 191, mainFirstSquare = 8;
    };

    static constexpr IntVec2 roadToPicture{2, 0};  // the way from a square's road tile to its picture, in tiles
    // The tile on which an object of the map is drawn.
    static IntVec2 tileOf(const engine::TileMap& map, const engine::ObjectGroup& group,
                          const engine::MapObject& object);

    SugorokuGrid(const engine::TileMap& map, int areaId, Rules rules);  // reads the board from this map file

    int areaId() const { return _areaId; }
    const std::map<IntVec2, SquareInfo>& squares() const { return _squares; }
    const SquareInfo* square(IntVec2 at) const;  // the square at this position; null: none
    int roadTile(IntVec2 at) const;              // the number of the road tile at this position; 0: no road

    // ---- Towns ----
    int townAt(IntVec2 at) const;   // the destination id of the town on this square; 0: no town
    bool isGoal(IntVec2 at) const;  // whether the current trip ends on this square
    std::optional<IntVec2> getGoalPos(int destinationId) const;  // the town's square, if it is on this board

    // ---- Tunnels. These functions return null when there is none ----
    const std::vector<TunnelInfo>& tunnels() const { return _tunnels; }
    const TunnelInfo* tunnelAt(IntVec2 square) const;                   // the tunnel that begins at this square
    const TunnelInfo* getNearestTunnelInfo(IntVec2 at) const;           // the nearest tunnel; null: the board has none
    const TunnelInfo* findTunnel(int otherAreaId, int tunnelId) const;  // the tunnel with this id to this area

    // ---- Walking ----
    // How far the party has got after a throw. At a junction, the party waits until the player has chosen a direction.
    struct Walk {
        IntVec2 at;
        CaravanDirection direction;
        int stepsLeft = 0;
        bool isStopped = false;  // whether the party has reached one of the `stops`
    };
    // Continues the walk until no steps are left, or until the party reaches a junction, a tunnel, the goal or one of
    // the `stops`. `choice` is the direction that the player has chosen. Returns the straight parts of the way.
    std::vector<MoveActionInfo> continueWalk(Walk& walk, Indication choice = Indication::None) const;  // updates `walk`

private:
    void readRoads(const engine::TileMap& map);                // reads the roads from the map's layer "road"
    void readSquares(const engine::TileMap& map);              // reads the squares from the map's object group "square"
    GimmickGID kindOf(const engine::MapObject& object) const;  // the kind of square that this map object stands for
    int roadTileAhead(IntVec2 at, CaravanDirection direction) const;  // the number of the next road tile; 0: no road
    int endTileOf(const Walk& walk) const;  // returns the road tile where the walk ends, or a tunnel's entrance ahead
    // Continues the walk along the road, and adds the straight parts of the way to `parts`.
    void walkToNextStop(Walk& walk, std::vector<MoveActionInfo>& parts) const;
    int walkStraight(Walk& walk) const;  // walks to the next corner; returns the number of squares

    int _areaId;
    Rules _rules;
    std::map<IntVec2, SquareInfo> _squares;
    std::vector<TunnelInfo> _tunnels;
};
