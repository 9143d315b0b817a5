#pragma once
#include "Service/Board/SugorokuGrid.h"
#include "engine/base/Ref.h"

// The boards of all areas, and the shortest path to the destination, which may cross several boards. Tunnels connect
// the areas.
class SugorokuMapService : public engine::Ref {
public:
    // Call this whenever the main board is shown, as the loaded boards store the trip's destination, which may have
    // changed.
    void initMapList();                             // reads the boards of all areas
    const SugorokuGrid* getGrid(int areaId) const;  // the area's board; null: the area has none
    // Use this, not DestinationEntity::area_id: new master data may name an area whose board was not downloaded yet.
    int getAreaOfDestination(int destinationId) const;  // the area whose board has this town; 0: none

    // ---- The party's position. Changes are stored with the next save ----
    void leaveAreaIfItHasNoBoard();  // moves the party to an area that has one
    // If there is no board at the other end of the tunnel, the party comes back out of this end.
    void passTunnel(int areaId, const TunnelInfo& tunnel);  // moves the party to the other end of the tunnel
    int getTownOfParty();  // the destination id of the town where the party is; 0: the party is in no town

    // ---- The shortest path to the goal ----
    // The number of steps for a party at `at` that faces `direction`; nullopt when no path leads to the goal. The party
    // can start in any direction if `mayTurnBack` is true, or if it has not taken a step since the last goal.
    std::optional<int> getDistanceToGoal(int areaId, IntVec2 at, CaravanDirection direction,
                                         bool mayTurnBack = false) const;
    // The direction in which a party has to leave the square `at` to get to the goal.
    CaravanDirection getShortestPathDirection(int areaId, IntVec2 at, CaravanDirection direction) const;
    // Whether the party's shortest way to the goal leaves the area through this tunnel.
    bool isTunnelOnShortestPath(int areaId, IntVec2 tunnel) const;

private:
    struct Position {
        int area;
        IntVec2 at;
        CaravanDirection direction;  // the direction in which the party has arrived
        auto operator<=>(const Position&) const = default;
    };
    struct Path {
        int distance;                     // the length of the path in steps
        std::vector<Position> positions;  // all positions from the start to the goal
    };
    Position getTunnelExit(int areaId, const TunnelInfo& tunnel) const;  // where the party comes out of the tunnel
    struct PathSearch;
    std::optional<Path> findPath(const Position& start, bool mayTurnBack) const;  // finds the shortest path to the goal
    // Adds all positions to which the party can go from `here`.
    void addNeighbours(PathSearch& search, const Position& here, bool mayTurnBack) const;

    std::map<int, SugorokuGrid> _grids;  // the boards, by area
};
