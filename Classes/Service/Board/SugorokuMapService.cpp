#include "Service/Board/SugorokuMapService.h"
#include "DataModel/Board/AreaEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "engine/base/Log.h"
#include <algorithm>
#include <set>

void SugorokuMapService::initMapList() {
    _grids.clear();
    _neighbours.clear();
    for (const AreaEntity& area : allRows<AreaEntity>())
        if (auto map = engine::loadTileMap(area.tmx_path_v2))
            _grids.emplace(area.id, SugorokuGrid(*map, area.id, {.destination = player().dest_id}));
    for (const auto& [area, grid] : _grids) linkNodes(grid);
    for (const auto& [area, grid] : _grids) linkTunnels(grid);
}

const SugorokuGrid* SugorokuMapService::getGrid(int areaId) const {
    auto grid = _grids.find(areaId);
    return grid == _grids.end() ? nullptr : &grid->second;
}

IntVec2 SugorokuMapService::nextNode(const SugorokuGrid& grid, IntVec2 at, CaravanDirection direction,
                                     int& distance) const {
    for (const SquareInfo* square = grid.square(at); square; square = grid.square(at)) {
        auto link = square->links.find(direction);
        if (link == square->links.end() || Road::isTunnelMouth(grid.roadGid(link->second))) break;
        at = link->second;
        ++distance;
        if (grid.isNode(at)) break;
    }
    return at;
}

void SugorokuMapService::linkNodes(const SugorokuGrid& grid) {
    for (const auto& [at, square] : grid.squares()) {
        if (!grid.isNode(at)) continue;
        auto& neighbours = _neighbours[{grid.areaId(), at}];
        for (CaravanDirection entry : Road::getEntries(square.roadGid)) {
            int distance = 0;
            IntVec2 next = nextNode(grid, at, Road::opposite(entry), distance);
            if (distance == 0 || !grid.isNode(next)) continue;
            // The square at a tunnel's lower or right end is not counted.
            if (grid.square(std::max(at, next))->kind == GimmickGID::Tunnel) --distance;
            neighbours[{grid.areaId(), next}] = distance;
        }
    }
}

void SugorokuMapService::linkTunnels(const SugorokuGrid& grid) {
    for (const TunnelInfo& tunnel : grid.tunnels()) {
        const SugorokuGrid* other = getGrid(tunnel.areaId);
        if (const TunnelInfo* end = other ? other->findTunnel(grid.areaId(), tunnel.tunnelId) : nullptr)
            _neighbours[{grid.areaId(), tunnel.at}][{tunnel.areaId, end->at}] = 1;
        else
            engine::logError("The tunnel at %d,%d of area %d leads nowhere", tunnel.at.x, tunnel.at.y, grid.areaId());
    }
}

// ---- The party's land ----

void SugorokuMapService::leaveMissingArea() {
    int& area = player().area_id;
    if (_grids.empty() || _grids.contains(area)) return;
    engine::logError("The area %d has no board; the party goes to area %d", area, _grids.begin()->first);
    area = _grids.begin()->first;
}

void SugorokuMapService::passTunnel(int areaId, const TunnelInfo& tunnel) {
    auto* rules = sugoroku();
    const SugorokuGrid* other = getGrid(tunnel.areaId);
    if (!other || other->tunnels().empty()) return rules->saveCaravanInfo(areaId, tunnel.at, tunnel.wayOut());
    const TunnelInfo* end = other->findTunnel(areaId, tunnel.tunnelId);
    if (!end) end = &other->tunnels().front();
    rules->saveCaravanInfo(tunnel.areaId, end->at, end->wayOut());
}

int SugorokuMapService::getTownOfParty() {
    if (_grids.empty()) initMapList();
    const SugorokuGrid* grid = getGrid(player().area_id);
    return grid ? grid->townAt(sugoroku()->getCaravanPos()) : 0;
}

// ---- The way to the goal ----

std::optional<SugorokuMapService::Way> SugorokuMapService::findWay(Place from, std::optional<Place> without) const {
    struct Reached {
        int distance;
        Place previous;
    };
    std::map<Place, Reached> reached{{from, {0, from}}};
    std::set<std::pair<int, Place>> next{{0, from}};  // the nearest first
    while (!next.empty()) {
        auto [distance, here] = *next.begin();
        next.erase(next.begin());
        if (getGrid(here.first)->isGoal(here.second)) {
            Way way{distance, {here}};
            for (; here != from; way.nodes.push_back(here)) here = reached.at(here).previous;
            std::reverse(way.nodes.begin(), way.nodes.end());
            return way;
        }
        auto neighbours = _neighbours.find(here);
        if (neighbours == _neighbours.end()) continue;
        for (auto [neighbour, length] : neighbours->second) {
            if (here == from && without == neighbour) continue;
            auto known = reached.find(neighbour);
            if (known != reached.end()) {
                const int before = known->second.distance;
                if (before <= distance + length) continue;
                next.erase({before, neighbour});
            }
            reached[neighbour] = {distance + length, here};
            next.insert({distance + length, neighbour});
        }
    }
    return {};
}

std::optional<SugorokuMapService::Way>
SugorokuMapService::findWayAhead(int areaId, IntVec2 at, CaravanDirection direction, bool mayTurn) const {
    const SugorokuGrid* grid = getGrid(areaId);
    if (!grid) return {};
    if (mayTurn || player().curr_steps == 0) direction = getShortestPathDirection(areaId, at, direction);
    int distance = 0;
    if (!grid->isNode(at)) at = nextNode(*grid, at, direction, distance);
    // On a corner the party does not turn round.
    std::optional<Place> behind;
    if (int ignored = 0; Road::isStraightCorner(grid->roadGid(at)))
        behind = Place(areaId, nextNode(*grid, at, Road::opposite(direction), ignored));
    auto way = findWay({areaId, at}, behind);
    if (way) way->distance += distance;
    return way;
}

std::optional<int> SugorokuMapService::getDistanceToGoal(int areaId, IntVec2 at, CaravanDirection direction,
                                                         bool mayTurn) const {
    auto way = findWayAhead(areaId, at, direction, mayTurn);
    return way ? std::optional(way->distance) : std::nullopt;
}

bool SugorokuMapService::isTunnelOnShortestPath(int areaId, IntVec2 tunnel) const {
    auto way =
        findWayAhead(player().area_id, sugoroku()->getCaravanPos(), CaravanDirection(player().caravan_direction));
    return way && std::ranges::find(way->nodes, Place(areaId, tunnel)) != way->nodes.end();
}

CaravanDirection SugorokuMapService::getShortestPathDirection(int areaId, IntVec2 at,
                                                              CaravanDirection direction) const {
    const SugorokuGrid* grid = getGrid(areaId);
    const SquareInfo* square = grid ? grid->square(at) : nullptr;
    if (!square) return direction;
    if (Road::isJunction(square->roadGid) && !grid->isGoal(at))
        return getShortestPathDirectionOnJunction(*grid, at).value_or(direction);
    return getShortestPathDirectionOnRoad(*grid, at, direction);
}

std::optional<CaravanDirection> SugorokuMapService::getShortestPathDirectionOnJunction(const SugorokuGrid& grid,
                                                                                       IntVec2 at) const {
    auto way = findWay({grid.areaId(), at});
    if (!way) return {};
    for (const auto& [direction, next] : grid.square(at)->links)
        if (int ignored = 0; way->nodes[1] == Place(grid.areaId(), nextNode(grid, at, direction, ignored)))
            return direction;
    return {};
}

CaravanDirection SugorokuMapService::getShortestPathDirectionOnRoad(const SugorokuGrid& grid, IntVec2 at,
                                                                    CaravanDirection direction) const {
    std::optional<std::pair<int, CaravanDirection>> best;
    std::vector<CaravanDirection> ways{Road::opposite(direction)};  // first, so that going back wins a tie
    for (const auto& [way, next] : grid.square(at)->links) ways.push_back(way);
    for (CaravanDirection way : ways) {
        int distance = 0;
        IntVec2 node = nextNode(grid, at, way, distance);
        auto rest = distance > 0 ? findWay({grid.areaId(), node}) : std::nullopt;
        if (!rest || (best && best->first <= distance + rest->distance)) continue;
        best = {distance + rest->distance, way};
    }
    return best ? best->second : direction;
}
