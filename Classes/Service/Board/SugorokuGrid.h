#pragma once
#include "Service/Board/Road.h"
#include "Service/Board/Squares.h"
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
    std::optional<CaravanDirection> side;  // the side on which the mouth lies

    CaravanDirection wayOut() const { return side ? Road::opposite(*side) : CaravanDirection::LowerLeft; }
};

// A straight part of a walk.
struct MoveActionInfo {
    int squares;
    CaravanDirection direction;
    int endGid;  // the road piece at its end, or the tunnel's mouth before which it ends
    bool operator==(const MoveActionInfo&) const = default;
};

// The rules of one board: its roads and squares, read from its map, and how far a throw carries the party. It draws
// nothing and remembers nothing of the party.
class SugorokuGrid {
public:
    // What differs between boards and trips: event boards number their tiles differently.
    struct Rules {
        int firstRoad = 191, firstSquare = 8, tunnelSquare = 20;
        std::set<GimmickGID> stops = {};  // the squares that stop the party on its way
        int destination = 0;
    };

    // The tile on which a map object is drawn. A square's picture lies two tiles beside its road.
    static IntVec2 tileOf(const engine::TileMap& map, const engine::ObjectGroup& group,
                          const engine::MapObject& object);

    SugorokuGrid(const engine::TileMap& map, int areaId, Rules rules);

    int areaId() const { return _areaId; }
    const std::map<IntVec2, SquareInfo>& squares() const { return _squares; }
    const SquareInfo* square(IntVec2 at) const;  // null off the road
    int roadGid(IntVec2 at) const;

    // ---- Places ----
    int townAt(IntVec2 at) const;   // its destination id; 0 outside the towns
    bool isGoal(IntVec2 at) const;  // the current trip's destination
    std::optional<IntVec2> getGoalPos(int destinationId) const;

    // ---- Tunnels: the first match in the map's file, or null ----
    const std::vector<TunnelInfo>& tunnels() const { return _tunnels; }
    const TunnelInfo* tunnelAt(IntVec2 square) const;
    const TunnelInfo* getNearestTunnelInfo(IntVec2 at) const;
    const TunnelInfo* findTunnel(int areaId, int tunnelId) const;  // the tunnel that leads to that area

    // ---- Walking ----
    // The state of one throw's walk. It may wait at a junction for the player's choice, and then goes on.
    struct Walk {
        IntVec2 at;
        CaravanDirection direction;
        int stepsLeft = 0;
        bool opensTrip = false;                // the party has not left yet: the player chooses a direction
        Indication choice = Indication::None;  // used up by the next leg
        bool isStopped = false;                // the square just reached has stopped the party
    };
    // Walks until the steps are used up, or until a junction, a tunnel, the goal or a square that stops the party.
    std::vector<MoveActionInfo> walkOn(Walk& walk) const;

private:
    void readRoads(const engine::TileMap& map);
    void readSquares(const engine::TileMap& map);
    int gidAhead(IntVec2 at, CaravanDirection direction) const;
    int walkStraight(Walk& walk) const;  // to the end of the leg; returns the squares walked

    int _areaId;
    Rules _rules;
    std::map<IntVec2, SquareInfo> _squares;  // by x, then y
    std::vector<TunnelInfo> _tunnels;
};
