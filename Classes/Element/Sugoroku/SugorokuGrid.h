#pragma once
#include "Element/Sugoroku/GimmickGID.h"
#include "Element/Sugoroku/Road.h"
#include "engine/world/TileMap.h"
#include <map>
#include <optional>
#include <set>

// A square of the board: its piece of road, and what it does.
struct SquareInfo {
    int roadGid = 0;
    GimmickGID kind = GimmickGID::None;
    engine::Properties properties;
    std::map<CaravanDirection, IntVec2> links;  // the squares next to it
};

// The square before a tunnel's mouth. Both ends of a tunnel carry the same number, and each names the other's area.
struct TunnelInfo {
    IntVec2 at;
    int areaId, tunnelId;
    std::optional<CaravanDirection> side;  // on which the mouth lies

    CaravanDirection wayOut() const { return side ? Road::opposite(*side) : CaravanDirection::LowerLeft; }
};

// A straight part of a walk.
struct MoveActionInfo {
    int squares;
    CaravanDirection direction;
    int endGid;  // the piece at its end; that of the tunnel's mouth when it ends before one
    bool operator==(const MoveActionInfo&) const = default;
};

// The rules of one board: its roads and squares, read from its map, and how far a throw carries the party. It draws
// nothing and remembers nothing of the party.
class SugorokuGrid {
public:
    // Event boards count their tiles from other numbers, and have squares that stop every party.
    struct Rules {
        int firstRoad = 191, firstSquare = 8, tunnelSquare = 20;
        std::set<GimmickGID> stops;
    };

    // The tile on which an object of the map is drawn. That of a square lies two tiles beside its road.
    static IntVec2 tileOf(const engine::TileMap& map, const engine::ObjectGroup& group,
                          const engine::MapObject& object);

    SugorokuGrid(const engine::TileMap& map, int areaId, Rules rules);
    SugorokuGrid(const engine::TileMap& map, int areaId) : SugorokuGrid(map, areaId, Rules()) {}

    int areaId() const { return _areaId; }
    const std::map<IntVec2, SquareInfo>& squares() const { return _squares; }
    const SquareInfo* square(IntVec2 at) const;  // null off the road
    int roadGid(IntVec2 at) const;

    // ---- Places ----
    bool isGoal(IntVec2 at) const;  // of the present trip
    std::optional<IntVec2> getGoalPos(int destinationId) const;
    // Where the way to the goal can turn: corners, junctions, tunnels and the goal itself.
    bool isNode(IntVec2 at) const;

    // ---- Tunnels: of several that fit, the first in the map's file; null when there is none ----
    const std::vector<TunnelInfo>& tunnels() const { return _tunnels; }
    const TunnelInfo* getNearestTunnelInfo(IntVec2 at) const;
    const TunnelInfo* findTunnel(int areaId, int tunnelId) const;  // that leads there

    // ---- Walking ----
    // One throw on its way: it may wait at a junction for the player's choice, and then goes on.
    struct Walk {
        IntVec2 at;
        CaravanDirection direction;
        int stepsLeft = 0, stepsTaken = 0;
        Indication choice = Indication::None;  // used up by the next leg
        bool isStopped = false;                // by the square that it has just reached
    };
    // Walks until the steps are used up, or a junction, a tunnel, the goal or a square that stops everybody.
    std::vector<MoveActionInfo> walkOn(Walk& walk) const;

private:
    void readRoads(const engine::TileMap& map);
    void readSquares(const engine::TileMap& map);
    int gidAhead(IntVec2 at, CaravanDirection direction) const;
    bool stopsEverybody(IntVec2 at) const;

    int _areaId;
    Rules _rules;
    std::map<IntVec2, SquareInfo> _squares;  // by x, then y
    std::vector<TunnelInfo> _tunnels;
};
