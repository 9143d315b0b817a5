#pragma once
#include "Service/Board/SugorokuGrid.h"
#include "engine/base/Ref.h"

// The boards of all areas, and the shortest path to the destination, which may cross several boards. Tunnels connect
// the areas.
class SugorokuMapService : public engine::Ref {
public:
    // Call this whenever the main board is shown, as the trip's destination may have changed.
    void initMapList();
    const SugorokuGrid* getGrid(int areaId) const;  // null: the area has no board
    // Use this, not DestinationEntity::area_id: new master data may name an area whose board was not downloaded yet.
    int getAreaOfDestination(int destinationId) const;  // 0: no board has this town

    // ---- The party's position. Changes are stored with the next save ----
    void leaveAreaIfItHasNoBoard();
    // If there is no board at the other end of the tunnel, the party comes back out of this end.
    void passTunnel(int areaId, const TunnelInfo& tunnel);
    int getTownOfParty();  // its destination id; 0: the party is in no town

    // ---- The shortest path to the goal ----
    // In steps; nullopt: no path. The party can start in any direction if `mayTurnBack` is true, or if it has not moved
    // since the last goal.
    std::optional<int> getDistanceToGoal(int areaId, IntVec2 at, CaravanDirection direction,
                                         bool mayTurnBack = false) const;
    CaravanDirection getShortestPathDirection(int areaId, IntVec2 at, CaravanDirection direction) const;
    bool isTunnelOnShortestPath(int areaId, IntVec2 tunnel) const;

private:
    struct Position {
        int area;
        IntVec2 at;
        CaravanDirection direction;  // in which the party has arrived
        auto operator<=>(const Position&) const = default;
    };
    struct Path {
        int distance;  // in steps
        std::vector<Position> positions;
    };
    Position getTunnelExit(int areaId, const TunnelInfo& tunnel) const;
    struct PathSearch;
    std::optional<Path> findPath(const Position& start, bool mayTurnBack) const;
    void addNeighbours(PathSearch& search, const Position& here, bool mayTurnBack) const;

    std::map<int, SugorokuGrid> _grids;  // by area
};
