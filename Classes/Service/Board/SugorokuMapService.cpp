#include "Service/Board/SugorokuMapService.h"
#include "DataModel/Board/AreaEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "engine/base/Log.h"
#include <algorithm>
#include <deque>

// Logs the tunnels of an area that have no other end, as such an error in a map would otherwise be hard to find.
static void reportOpenTunnels(const SugorokuMapService& maps, int areaId, const SugorokuGrid& grid) {
    for (const TunnelInfo& tunnel : grid.tunnels()) {
        const SugorokuGrid* other = maps.getGrid(tunnel.areaId);
        const bool hasOtherEnd = other && other->findTunnel(areaId, tunnel.tunnelId);
        if (!hasOtherEnd)
            engine::logError("The tunnel at %d,%d of area %d leads nowhere", tunnel.at.x, tunnel.at.y, areaId);
    }
}

// Reads the boards of all areas. Called whenever a board is shown: each board knows whether the trip's destination is
// one of its towns, and the destination may have changed.
void SugorokuMapService::initMapList() {
    _grids.clear();
    for (const AreaEntity& area : allRows<AreaEntity>()) {
        const auto map = engine::loadTileMap(area.tmx_path_v2);
        if (map) _grids.emplace(area.id, SugorokuGrid(*map, area.id, {.destination = player().dest_id}));
    }
    for (const auto& [areaId, grid] : _grids) reportOpenTunnels(*this, areaId, grid);
}

const SugorokuGrid* SugorokuMapService::getGrid(int areaId) const {
    auto grid = _grids.find(areaId);
    return grid == _grids.end() ? nullptr : &grid->second;
}

int SugorokuMapService::getAreaOfTown(int destinationId) const {
    auto hasTown = [=](auto& grid) { return grid.second.getGoalPos(destinationId).has_value(); };
    auto found = std::ranges::find_if(_grids, hasTown);
    return found == _grids.end() ? 0 : found->first;
}

// ---- The party's position ----

void SugorokuMapService::leaveMissingArea() {
    const int areaId = player().area_id;
    if (_grids.empty() || _grids.contains(areaId)) return;
    const int firstAreaId = _grids.begin()->first;
    engine::logError("The area %d has no board; the party goes to area %d", areaId, firstAreaId);
    player().area_id = firstAreaId;
}

// Where a party comes out that enters this tunnel in the area `areaId`. If the area at the other end has no board, it
// comes back out of this end.
SugorokuMapService::Position SugorokuMapService::getTunnelExit(int areaId, const TunnelInfo& tunnel) const {
    const int otherAreaId = tunnel.areaId;
    const SugorokuGrid* other = getGrid(otherAreaId);
    const bool hasOtherEnd = other && !other->tunnels().empty();
    if (!hasOtherEnd) return {areaId, tunnel.at, tunnel.exitDirection()};
    const TunnelInfo* end = other->findTunnel(areaId, tunnel.tunnelId);
    if (!end) end = &other->tunnels().front();  // the maps do not match, but the party has to come out somewhere
    return {otherAreaId, end->at, end->exitDirection()};
}

void SugorokuMapService::passTunnel(int areaId, const TunnelInfo& tunnel) {
    const Position exit = getTunnelExit(areaId, tunnel);
    sugoroku()->saveCaravanInfo(exit.area, exit.at, exit.direction);
}

int SugorokuMapService::getTownOfParty() {
    if (_grids.empty()) initMapList();
    const SugorokuGrid* grid = getGrid(player().area_id);
    return grid ? grid->townAt(sugoroku()->getCaravanPos()) : 0;
}

// ---- The shortest path to the goal ----

// The tunnel that a party enters when it comes to this square in this direction, or null. A party that has just come
// out of a tunnel walks away from it.
static const TunnelInfo* findEnteredTunnel(const SugorokuGrid& grid, IntVec2 square, CaravanDirection direction) {
    const TunnelInfo* tunnel = grid.tunnelAt(square);
    const bool hasComeOut = tunnel && direction == tunnel->exitDirection();
    return hasComeOut ? nullptr : tunnel;
}

// The directions in which a party can leave a road tile. If it can turn back, that direction comes first: the search
// for the shortest path then prefers it to other ways of the same length.
static std::vector<CaravanDirection> getExits(int roadTile, CaravanDirection arrival, bool mayTurnBack) {
    const bool canChoose = mayTurnBack || Road::isJunction(roadTile);
    if (!canChoose) return {Road::getNextDirection(roadTile, arrival, Indication::None)};
    // Where a party can come in while it walks in one direction, it can leave in the opposite one.
    std::vector<CaravanDirection> exits;
    for (CaravanDirection entry : Road::getEntries(roadTile)) exits.push_back(Road::opposite(entry));
    std::ranges::partition(exits, [arrival](CaravanDirection exit) { return exit == Road::opposite(arrival); });
    return exits;
}

// Finds the shortest path to the goal by a breadth-first search: the positions nearest to the start are searched first.
// A position includes the direction in which the party walks, as it can turn back only at junctions and, if
// `mayTurnBack` is true, at the start. To pass a tunnel takes no step, so a position behind a tunnel is searched next.
std::optional<SugorokuMapService::Path> SugorokuMapService::findPath(const Position& start, bool mayTurnBack) const {
    if (!getGrid(start.area)) return {};
    struct Arrival {
        int distance;       // in steps from the start
        Position previous;  // from which the party comes
    };
    std::map<Position, Arrival> arrivals{{start, {0, start}}};  // by the positions that were found so far
    std::deque<Position> queue{start};                          // the positions from which the search has to go on
    // Called for each position that the party can reach from `previous`. An earlier way to it is at least as short.
    auto addPosition = [&arrivals, &queue](const Position& position, int steps, const Position& previous) {
        const int distance = arrivals.at(previous).distance + steps;
        const bool isNew = arrivals.try_emplace(position, Arrival{distance, previous}).second;
        if (isNew) queue.insert(steps == 0 ? queue.begin() : queue.end(), position);
    };
    // Follows the way back from the goal to the start.
    auto tracePath = [&arrivals, &start](const Position& goal) {
        Path path{arrivals.at(goal).distance, {goal}};
        while (path.positions.back() != start) path.positions.push_back(arrivals.at(path.positions.back()).previous);
        std::ranges::reverse(path.positions);
        return path;
    };

    while (!queue.empty()) {
        const Position here = queue.front();
        queue.pop_front();
        const SugorokuGrid& grid = *getGrid(here.area);
        if (grid.isGoal(here.at)) return tracePath(here);

        const TunnelInfo* tunnel = findEnteredTunnel(grid, here.at, here.direction);
        if (tunnel) {
            addPosition(getTunnelExit(here.area, *tunnel), /*steps=*/0, here);
            continue;
        }
        const bool mayTurnBackHere = mayTurnBack && here == start;
        for (CaravanDirection exit : getExits(grid.roadTile(here.at), here.direction, mayTurnBackHere)) {
            const Position next{here.area, here.at + Road::stepOf(exit), exit};
            const int roadTile = grid.roadTile(next.at);
            const bool isSquare = Road::isRoad(roadTile) && !Road::isTunnelEntrance(roadTile);
            if (!isSquare) continue;
            // The party walks into a tunnel without a stop on the square in front of it, which is no step then.
            const int steps = findEnteredTunnel(grid, next.at, exit) ? 0 : 1;
            addPosition(next, steps, here);
        }
    }
    return {};
}

std::optional<int> SugorokuMapService::getDistanceToGoal(int areaId, IntVec2 at, CaravanDirection direction,
                                                         bool mayTurnBack) const {
    const bool isBeforeFirstStep = player().curr_steps == 0;
    const std::optional<Path> path = findPath({areaId, at, direction}, mayTurnBack || isBeforeFirstStep);
    return path ? std::optional(path->distance) : std::nullopt;
}

// Whether the party's shortest way to the goal leaves the area through this tunnel.
bool SugorokuMapService::isTunnelOnShortestPath(int areaId, IntVec2 tunnel) const {
    const Position party{player().area_id, sugoroku()->getCaravanPos(), sugoroku()->getCaravanDir()};
    const bool isBeforeFirstStep = player().curr_steps == 0;
    const std::optional<Path> path = findPath(party, /*mayTurnBack=*/isBeforeFirstStep);
    if (!path) return false;
    auto passesTunnel = [areaId, tunnel](const Position& here, const Position& next) {
        return here.area == areaId && here.at == tunnel && next.area != areaId;
    };
    return std::ranges::adjacent_find(path->positions, passesTunnel) != path->positions.end();
}

CaravanDirection SugorokuMapService::getShortestPathDirection(int areaId, IntVec2 at,
                                                              CaravanDirection direction) const {
    const std::optional<Path> path = findPath({areaId, at, direction}, /*mayTurnBack=*/true);
    const bool isUnderway = path && path->positions.size() > 1;
    return isUnderway ? path->positions[1].direction : direction;
}
