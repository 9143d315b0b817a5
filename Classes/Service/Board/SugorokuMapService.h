#pragma once
#include "Service/Board/SugorokuGrid.h"
#include "engine/base/Ref.h"

// Finds the shortest way to the destination across all boards, through their tunnels.
class SugorokuMapService : public engine::Ref {
public:
    // Reads all boards. Call it whenever a board opens, since the goal may have changed.
    void initMapList();
    const SugorokuGrid* getGrid(int areaId) const;
    // The area whose board has the town; 0 if none has. New master data may move a town before the boards follow.
    int getAreaOfTown(int destinationId) const;

    // ---- The party's area; its position is stored with the next save ----
    void leaveMissingArea();  // moves a party whose area has no board to the first that has one
    // Moves the party to the tunnel's other end, facing away from it. Without a board beyond, the party turns round.
    void passTunnel(int areaId, const TunnelInfo& tunnel);
    int getTownOfParty();  // its destination id; 0 on the road. Also reads the boards if none has opened yet

    // ---- The way to the goal ----
    // The number of squares to the goal for a party at `at` that faces `direction`; nullopt when no way leads there.
    // The party may only turn round first if `mayTurn` is true, or before the first throw of a trip.
    std::optional<int> getDistanceToGoal(int areaId, IntVec2 at, CaravanDirection direction,
                                         bool mayTurn = false) const;
    // The direction to take from `at`.
    CaravanDirection getShortestPathDirection(int areaId, IntVec2 at, CaravanDirection direction) const;
    // Whether the party's way leaves the area through this tunnel.
    bool isTunnelOnShortestPath(int areaId, IntVec2 tunnel) const;

private:
    struct Stand {
        int area;
        IntVec2 at;
        CaravanDirection direction;
        auto operator<=>(const Stand&) const = default;
    };
    struct Way {
        int distance;               // in steps
        std::vector<Stand> stands;  // from the start to the goal
    };
    Stand beyond(int areaId, const TunnelInfo& tunnel) const;  // at the tunnel's other end
    // Follows the party's own rules: it turns back only at junctions, and where it starts if it `mayTurn`.
    std::optional<Way> findWay(const Stand& from, bool mayTurn) const;

    std::map<int, SugorokuGrid> _grids;  // by area
};
