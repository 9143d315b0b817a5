#pragma once
#include "Element/Sugoroku/SugorokuGrid.h"
#include "engine/base/Ref.h"

// Knows the way to the destination over all boards at once, through their tunnels.
class SugorokuMapService : public engine::Ref {
public:
    // Reads all boards; to be called whenever a board opens, since the goal may be another.
    void initMapList();
    const SugorokuGrid* getGrid(int areaId) const;

    // ---- The party's land; its place is stored with the next save ----
    void leaveMissingArea();  // a party in a land without a board goes to the first that has one
    // To the other end, looking away from it. Where no board lies beyond, the party turns round.
    void passTunnel(int areaId, const TunnelInfo& tunnel);

    // ---- The way to the goal ----
    // How many squares lie before a party that stands there and looks in that direction, by the shortest way that
    // begins ahead of it. Nothing when no way leads to the goal.
    std::optional<int> getDistanceToGoal(int areaId, IntVec2 at, CaravanDirection direction);
    // Which way to take from there.
    CaravanDirection getShortestPathDirection(int areaId, IntVec2 at, CaravanDirection direction);
    // Of the last way that was found.
    bool isTunnelOnShortestPath(int areaId, IntVec2 tunnel) const;

private:
    using Place = std::pair<int, IntVec2>;  // area, square
    struct Way {
        int distance;              // in squares
        std::vector<Place> nodes;  // from the start to the goal
    };
    std::optional<Way> findWay(Place from, std::optional<Place> without = {}) const;
    std::optional<CaravanDirection> getShortestPathDirectionOnJunction(const SugorokuGrid& grid, IntVec2 at);
    CaravanDirection getShortestPathDirectionOnRoad(const SugorokuGrid& grid, IntVec2 at, CaravanDirection direction);
    // Along the road to the next node; the distance to it is added.
    IntVec2 nextNode(const SugorokuGrid& grid, IntVec2 at, CaravanDirection direction, int& distance) const;
    void linkNodes(const SugorokuGrid& grid);
    void linkTunnels(const SugorokuGrid& grid);

    std::map<int, SugorokuGrid> _grids;  // by area
    std::map<Place, std::map<Place, int>> _neighbours;
    std::vector<Place> _lastWay;
};
