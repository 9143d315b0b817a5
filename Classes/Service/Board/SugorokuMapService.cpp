#include "Service/Board/SugorokuMapService.h"
#include "DataModel/Board/AreaEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "engine/base/Log.h"
#include <algorithm>
#include <deque>

static void logTunnelsWithoutEnd(const SugorokuMapService& maps, int areaId, const SugorokuGrid& grid) {
    for (const TunnelInfo& tunnel : grid.tunnels()) {
        const SugorokuGrid* other = maps.getGrid(tunnel.otherAreaId);
        const bool hasOtherEnd = other && other->findTunnel(areaId, tunnel.tunnelId);
        if (!hasOtherEnd)
            engine::logError("The tunnel at %d,%d of area %d leads nowhere", tunnel.at.x, tunnel.at.y, areaId);
    }
}

void SugorokuMapService::initMapList() {
    _grids.clear();
    for (const AreaEntity& area : allRows<AreaEntity>()) {
        const auto map = engine::loadTileMap(area.tmx_path_v2);
        if (map) _grids.emplace(area.id, SugorokuGrid(*map, area.id, {.destination = player().dest_id}));
    }
    // The other end of a tunnel may be on any board, so this check has to wait until all boards are read.
    for (const auto& [areaId, grid] : _grids) logTunnelsWithoutEnd(*this, areaId, grid);
}

const SugorokuGrid* SugorokuMapService::getGrid(int areaId) const {
    auto grid = _grids.find(areaId);
    return grid == _grids.end() ? nullptr : &grid->second;
}

int SugorokuMapService::getAreaOfDestination(int destinationId) const {
    auto hasTown = [=](auto& grid) { return grid.second.getGoalPos(destinationId).has_value(); };
    auto found = std::ranges::find_if(_grids, hasTown);
    return found == _grids.end() ? 0 : found->first;
}

// ---- The party's position ----

void SugorokuMapService::leaveAreaIfItHasNoBoard() {
    const int areaId = player().area_id;
    if (_grids.empty() || _grids.contains(areaId)) return;
    const int firstAreaId = _grids.begin()->first;
    engine::logError("The area %d has no board; the party goes to area %d", areaId, firstAreaId);
    player().area_id = firstAreaId;
}

// Where the party comes out when it enters this tunnel in the area `areaId`. Even with an error in the maps, it comes
// out somewhere, if only where it went in.
SugorokuMapService::Position SugorokuMapService::getTunnelExit(int areaId, const TunnelInfo& tunnel) const {
    const SugorokuGrid* otherBoard = getGrid(tunnel.otherAreaId);
    const bool canComeOutThere = otherBoard && !otherBoard->tunnels().empty();
    if (!canComeOutThere) return {areaId, tunnel.at, tunnel.exitDirection()};
    const TunnelInfo* otherEnd = otherBoard->findTunnel(areaId, tunnel.tunnelId);
    if (!otherEnd) otherEnd = &otherBoard->tunnels().front();  // any exit is better than none
    return {tunnel.otherAreaId, otherEnd->at, otherEnd->exitDirection()};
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

static const TunnelInfo* findEnteredTunnel(const SugorokuGrid& grid, IntVec2 square, CaravanDirection direction) {
    const TunnelInfo* tunnel = grid.tunnelAt(square);
    const bool hasComeOut = tunnel && direction == tunnel->exitDirection();
    return hasComeOut ? nullptr : tunnel;
}

static std::vector<CaravanDirection> getAllExits(int roadTile) {
    std::vector<CaravanDirection> exits;
    // Each road that leads to the tile also leads away from it, in the opposite direction.
    for (CaravanDirection entry : Road::getEntries(roadTile)) exits.push_back(Road::opposite(entry));
    return exits;
}

// For the search for the shortest path: the directions in which the party can leave a tile of the road. Usually, it can
// only go on. At a junction, or if `mayTurnBack` is true, it can take every road, also the one by which it has come.
static std::vector<CaravanDirection> getExits(int roadTile, CaravanDirection arrival, bool mayTurnBack) {
    const bool canOnlyGoOn = !Road::isJunction(roadTile) && !mayTurnBack;
    if (canOnlyGoOn) return {Road::getNextDirection(roadTile, arrival, Indication::None)};
    std::vector<CaravanDirection> exits = getAllExits(roadTile);
    // If several paths are equally short, the search finds the one whose exit comes first. By an arbitrary rule, this
    // is the way back.
    const auto wayBack = std::ranges::find(exits, Road::opposite(arrival));
    if (wayBack != exits.end()) std::iter_swap(exits.begin(), wayBack);
    return exits;
}

// A breadth-first search. A position includes the direction in which the party walks, as it can turn back only on some
// squares.
struct SugorokuMapService::PathSearch {
    struct Arrival {
        int distance;  // in steps from the start
        Position previous;
    };
    Position start;
    std::map<Position, Arrival> arrivals{{start, {0, start}}};
    std::deque<Position> queue{start};

    Position takeNearest() {
        const Position nearest = queue.front();
        queue.pop_front();
        return nearest;
    }

    // The first way to a position is at least as short as all later ones.
    void add(const Position& position, int steps, const Position& previous) {
        const int distance = arrivals.at(previous).distance + steps;
        const bool isNew = arrivals.try_emplace(position, Arrival{distance, previous}).second;
        if (isNew) queue.insert(steps == 0 ? queue.begin() : queue.end(), position);
    }

    Path getPathTo(const Position& goal) const {
        Path path{arrivals.at(goal).distance, {goal}};
        while (path.positions.back() != start) path.positions.push_back(arrivals.at(path.positions.back()).previous);
        std::ranges::reverse(path.positions);
        return path;
    }
};

// Finds the shortest path to the trip's destination, which may lead through tunnels to other boards. The party can turn
// back at junctions and, if `mayTurnBack` is true, at the start.
std::optional<SugorokuMapService::Path> SugorokuMapService::findPath(const Position& start, bool mayTurnBack) const {
    if (!getGrid(start.area)) return {};
    PathSearch search{start};
    while (!search.queue.empty()) {
        const Position here = search.takeNearest();
        const SugorokuGrid& grid = *getGrid(here.area);
        if (grid.isGoal(here.at)) return search.getPathTo(here);
        const TunnelInfo* tunnel = findEnteredTunnel(grid, here.at, here.direction);
        const bool mayTurnBackHere = mayTurnBack && here == start;
        if (tunnel)
            search.add(getTunnelExit(here.area, *tunnel), /*steps=*/0, here);
        else
            addNeighbours(search, here, mayTurnBackHere);
    }
    return {};
}

// 0 if the party enters a tunnel there, as BoardScene::onReachedTunnel() gives the party this step back.
static int countStepsTo(const SugorokuGrid& grid, IntVec2 nextSquare, CaravanDirection direction) {
    const bool entersTunnel = findEnteredTunnel(grid, nextSquare, direction);
    return entersTunnel ? 0 : 1;
}

// In the search for the shortest path, adds the squares next to the party's. The way to each of them costs one step or,
// if the party enters a tunnel there, none. From such a square, findPath() goes on at the tunnel's other end.
void SugorokuMapService::addNeighbours(PathSearch& search, const Position& here, bool mayTurnBack) const {
    const SugorokuGrid& grid = *getGrid(here.area);
    for (CaravanDirection exit : getExits(grid.roadTile(here.at), here.direction, mayTurnBack)) {
        const IntVec2 next = here.at + Road::stepOf(exit);
        const int roadTile = grid.roadTile(next);
        const bool isSquare = Road::isRoad(roadTile) && !Road::isTunnelEntrance(roadTile);
        if (isSquare) search.add({here.area, next, exit}, countStepsTo(grid, next, exit), /*previous=*/here);
    }
}

std::optional<int> SugorokuMapService::getDistanceToGoal(int areaId, IntVec2 at, CaravanDirection direction,
                                                         bool mayTurnBack) const {
    const bool isBeforeFirstStep = player().curr_steps == 0;
    const std::optional<Path> path = findPath({areaId, at, direction}, mayTurnBack || isBeforeFirstStep);
    return path ? std::optional(path->distance) : std::nullopt;
}

// Whether the party's way to the trip's destination leaves the area through this tunnel.
bool SugorokuMapService::isTunnelOnShortestPath(int areaId, IntVec2 tunnel) const {
    const Position party{player().area_id, sugoroku()->getCaravanPos(), sugoroku()->getCaravanDir()};
    const bool isBeforeFirstStep = player().curr_steps == 0;
    const std::optional<Path> path = findPath(party, /*mayTurnBack=*/isBeforeFirstStep);
    if (!path) return false;
    for (std::size_t i = 1; i < path->positions.size(); ++i) {
        const Position &here = path->positions[i - 1], &next = path->positions[i];
        const bool leavesHere = here.area == areaId && here.at == tunnel && next.area != areaId;
        if (leavesHere) return true;
    }
    return false;
}

CaravanDirection SugorokuMapService::getShortestPathDirection(int areaId, IntVec2 at,
                                                              CaravanDirection direction) const {
    const std::optional<Path> path = findPath({areaId, at, direction}, /*mayTurnBack=*/true);
    const bool isUnderway = path && path->positions.size() > 1;
    return isUnderway ? path->positions[1].direction : direction;
}
