#pragma once
#include "Service/Board/Road.h"
#include "Service/Board/Squares.h"
#include "engine/world/TileMap.h"
#include <map>
#include <optional>
#include <set>

struct SquareInfo {
    int roadTile = 0;  // a number in the tile set of the main boards
    GimmickGID kind = GimmickGID::None;
    engine::Properties properties;
    std::map<CaravanDirection, IntVec2> links;  // the neighbouring squares
};

// One end of a tunnel. The other, in `otherAreaId`, has the same tunnelId.
struct TunnelInfo {
    IntVec2 at;  // the square in front of the tunnel
    int otherAreaId, tunnelId;
    std::optional<CaravanDirection> side;  // the side of the square on which the tunnel lies; nullopt: unknown

    CaravanDirection arrowDirection() const { return side.value_or(CaravanDirection::UpperLeft); }
    CaravanDirection exitDirection() const { return side ? Road::opposite(*side) : CaravanDirection::LowerLeft; }
};

// A straight part of a walk.
struct MoveActionInfo {
    int squares;
    CaravanDirection direction;
    int endTile;  // the last road tile of this part or, if a tunnel is ahead, the tile of its entrance
    bool operator==(const MoveActionInfo&) const = default;
};

// The roads and squares of one board, read from its map file. Calculates where the party walks after a throw, but
// neither draws the board nor stores the party's position.
class SugorokuGrid {
public:
    struct Rules {
        // The tile numbers in the map file. Those of event boards are converted to those of the main boards, which Road
        // and GimmickGID use.
        int firstRoad = mainFirstRoad, firstSquare = mainFirstSquare, tunnelSquare = 20;
        std::set<GimmickGID> stops = {};
        int destination = 0;  // the id of the trip's destination; 0: no trip

        static constexpr int mainFirstRoad = 191, mainFirstSquare = 8;
    };

    // From a square's road tile to the square's picture, in tiles. The road is drawn larger than its tile, and the
    // picture lies in the middle of the drawing.
    static constexpr IntVec2 roadToPicture{2, 0};
    static IntVec2 tileOf(const engine::TileMap& map, const engine::ObjectGroup& group,
                          const engine::MapObject& object);

    SugorokuGrid(const engine::TileMap& map, int areaId, Rules rules);

    int areaId() const { return _areaId; }
    const std::map<IntVec2, SquareInfo>& squares() const { return _squares; }
    const SquareInfo* square(IntVec2 at) const;
    int roadTile(IntVec2 at) const;  // 0: no road

    // ---- Towns ----
    int townAt(IntVec2 at) const;  // its destination id; 0: no town
    bool isGoal(IntVec2 at) const;
    std::optional<IntVec2> getGoalPos(int destinationId) const;  // nullopt: not on this board

    // ---- Tunnels. These functions return null when there is none ----
    const std::vector<TunnelInfo>& tunnels() const { return _tunnels; }
    const TunnelInfo* tunnelAt(IntVec2 square) const;
    const TunnelInfo* getNearestTunnelInfo(IntVec2 at) const;
    const TunnelInfo* findTunnel(int otherAreaId, int tunnelId) const;

    // ---- Walking ----
    // How far the party has got after a throw.
    struct Walk {
        IntVec2 at;
        CaravanDirection direction;
        int stepsLeft = 0;
        bool isStopped = false;  // at a square that is listed in Rules::stops
    };
    // The party walks until it has no steps left, or reaches a junction, a tunnel, the goal or one of the `stops`. At a
    // junction, it needs a `choice` to walk on. Returns the straight parts of the way, for the animation.
    std::vector<MoveActionInfo> continueWalk(Walk& walk, Indication choice = Indication::None) const;

private:
    void readRoads(const engine::TileMap& map);
    void readSquares(const engine::TileMap& map);
    GimmickGID kindOf(const engine::MapObject& object) const;
    int roadTileAhead(IntVec2 at, CaravanDirection direction) const;
    int endTileOf(const Walk& walk) const;
    void walkToNextStop(Walk& walk, std::vector<MoveActionInfo>& parts) const;
    int walkStraight(Walk& walk) const;

    int _areaId;
    Rules _rules;
    std::map<IntVec2, SquareInfo> _squares;
    std::vector<TunnelInfo> _tunnels;
};
