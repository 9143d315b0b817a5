#pragma once
#include "Element/Sugoroku/SugorokuGrid.h"
#include "engine/base/Ref.h"

// Finds the shortest way to the destination across all boards, through their tunnels.
class SugorokuMapService : public engine::Ref {
public:
    // Reads all boards. Call it whenever a board opens, since the goal may have changed.
    void initMapList();
    const SugorokuGrid* getGrid(int areaId) const;

    // ---- The party's area; its position is stored with the next save ----
    void leaveMissingArea();  // moves a party whose area has no board to the first that has one
    // Moves the party to the tunnel's other end, facing away from it. Without a board beyond, the party turns round.
    void passTunnel(int areaId, const TunnelInfo& tunnel);
    int getTownOfParty();  // its destination id; 0 on the road. Also reads the boards if none has opened yet

    // ---- The way to the goal ----
    // The number of squares to the goal for a party at `at` that faces `direction`, by the shortest way that starts
    // ahead of it; nullopt when no way leads there. `mayTurn`: or by one that starts behind it, as always before the
    // first throw of a trip.
    std::optional<int> getDistanceToGoal(int areaId, IntVec2 at, CaravanDirection direction,
                                         bool mayTurn = false) const;
    // The direction to take from `at`.
    CaravanDirection getShortestPathDirection(int areaId, IntVec2 at, CaravanDirection direction) const;
    // Whether the party's way goes through this tunnel.
    bool isTunnelOnShortestPath(int areaId, IntVec2 tunnel) const;

private:
    using Place = std::pair<int, IntVec2>;  // area, square
    struct Way {
        int distance;              // in squares
        std::vector<Place> nodes;  // from the start to the goal
    };
    std::optional<Way> findWay(Place from, std::optional<Place> without = {}) const;
    // From the next node ahead; its distance includes the squares up to there.
    std::optional<Way> findWayAhead(int areaId, IntVec2 at, CaravanDirection direction, bool mayTurn = false) const;
    std::optional<CaravanDirection> getShortestPathDirectionOnJunction(const SugorokuGrid& grid, IntVec2 at) const;
    CaravanDirection getShortestPathDirectionOnRoad(const SugorokuGrid& grid, IntVec2 at,
                                                    CaravanDirection direction) const;
    // Follows the road to the next node, and adds the squares passed to `distance`.
    IntVec2 nextNode(const SugorokuGrid& grid, IntVec2 at, CaravanDirection direction, int& distance) const;
    void linkNodes(const SugorokuGrid& grid);
    void linkTunnels(const SugorokuGrid& grid);

    std::map<int, SugorokuGrid> _grids;  // by area
    std::map<Place, std::map<Place, int>> _neighbours;
};
