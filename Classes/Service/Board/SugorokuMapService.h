#pragma once
#include "Service/Board/SugorokuGrid.h"
#include "engine/base/Ref.h"

// The boards of all areas, and the shortest path to the destination across them. Tunnels connect the areas.
class SugorokuMapService : public engine::Ref {
public:
    // Reads all boards. Call this whenever a board is shown, since the goal may have changed.
    void initMapList();                             // reads the boards of all areas
    const SugorokuGrid* getGrid(int areaId) const;  // null if the area has no board
    // The area on whose board the town is; 0: none. Use this, not DestinationEntity::area_id: new master data may name
    // an area whose board was not downloaded yet.
    int getAreaOfTown(int destinationId) const;  // the area whose board has this town; 0: none

    // ---- The party's position. Changes are stored with the next save ----
    void leaveMissingArea();  // if the party's area has no board, moves the party to the first area that has one
    // Moves the party to the other end of the tunnel. If that end has no board, the party comes back out of this end.
    void passTunnel(int areaId, const TunnelInfo& tunnel);  // moves the party to the other end
    int getTownOfParty();  // the destination id of the town where the party is; 0: the party is in no town

    // ---- The shortest path to the goal ----
    // The number of steps for a party at `at` that faces `direction`; nullopt when no path leads to the goal. The party
    // can start in any direction if `mayTurn` is true, or if it has not taken a step since the last goal.
    std::optional<int> getDistanceToGoal(int areaId, IntVec2 at, CaravanDirection direction,
                                         bool mayTurn = false) const;
    // The direction in which the path begins at `at`.
    CaravanDirection getShortestPathDirection(int areaId, IntVec2 at, CaravanDirection direction) const;  // to the goal
    // Whether the party's path leaves the area through this tunnel.
    bool isTunnelOnShortestPath(int areaId, IntVec2 tunnel) const;  // whether the party's way to the goal takes it

private:
    struct Position {
        int area;
        IntVec2 at;
        CaravanDirection direction;  // in which the party has arrived
        auto operator<=>(const Position&) const = default;
    };
    struct Path {
        int distance;                     // in steps
        std::vector<Position> positions;  // from the start to the goal
    };
    Position getTunnelExit(int areaId, const TunnelInfo& tunnel) const;  // where the party comes out
    // The party can turn back only at junctions and, if `mayTurn` is true, at the start.
    std::optional<Path> findPath(const Position& start, bool mayTurn) const;  // the shortest one to the goal

    std::map<int, SugorokuGrid> _grids;  // by area
};
