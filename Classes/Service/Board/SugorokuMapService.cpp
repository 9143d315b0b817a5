#include "Service/Board/SugorokuMapService.h"
#include "DataModel/Board/AreaEntity.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Rows.h"
#include "GameManager.h"
#include "Service/Board/SugorokuService.h"
#include "engine/base/Log.h"
#include <algorithm>
#include <deque>

void SugorokuMapService::initMapList() {
    _grids.clear();
    for (const AreaEntity& area : allRows<AreaEntity>())
        if (auto map = engine::loadTileMap(area.tmx_path_v2))
            _grids.emplace(area.id, SugorokuGrid(*map, area.id, {.destination = player().dest_id}));
    for (const auto& [area, grid] : _grids)
        for (const TunnelInfo& tunnel : grid.tunnels())
            if (const SugorokuGrid* other = getGrid(tunnel.areaId); !other || !other->findTunnel(area, tunnel.tunnelId))
                engine::logError("The tunnel at %d,%d of area %d leads nowhere", tunnel.at.x, tunnel.at.y, area);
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

// ---- The party's land ----

void SugorokuMapService::leaveMissingArea() {
    int& area = player().area_id;
    if (_grids.empty() || _grids.contains(area)) return;
    engine::logError("The area %d has no board; the party goes to area %d", area, _grids.begin()->first);
    area = _grids.begin()->first;
}

SugorokuMapService::Stand SugorokuMapService::beyond(int areaId, const TunnelInfo& tunnel) const {
    const SugorokuGrid* other = getGrid(tunnel.areaId);
    if (!other || other->tunnels().empty()) return {areaId, tunnel.at, tunnel.wayOut()};
    const TunnelInfo* end = other->findTunnel(areaId, tunnel.tunnelId);
    if (!end) end = &other->tunnels().front();
    return {tunnel.areaId, end->at, end->wayOut()};
}

void SugorokuMapService::passTunnel(int areaId, const TunnelInfo& tunnel) {
    const Stand end = beyond(areaId, tunnel);
    sugoroku()->saveCaravanInfo(end.area, end.at, end.direction);
}

int SugorokuMapService::getTownOfParty() {
    if (_grids.empty()) initMapList();
    const SugorokuGrid* grid = getGrid(player().area_id);
    return grid ? grid->townAt(sugoroku()->getCaravanPos()) : 0;
}

// ---- The way to the goal ----

// The directions in which a party can leave a piece of road, the way back first. Only junctions let it choose.
static std::vector<CaravanDirection> waysFrom(int road, CaravanDirection direction, bool mayTurn) {
    if (!mayTurn && !Road::isJunction(road)) return {Road::getNextDirection(road, direction, Indication::None)};
    std::vector<CaravanDirection> ways;
    for (CaravanDirection entry : Road::getEntries(road)) ways.push_back(Road::opposite(entry));
    std::ranges::partition(ways, [=](CaravanDirection way) { return way == Road::opposite(direction); });
    return ways;
}

std::optional<SugorokuMapService::Way> SugorokuMapService::findWay(const Stand& from, bool mayTurn) const {
    struct Reached {
        int distance;
        Stand previous;
    };
    std::map<Stand, Reached> reached{{from, {0, from}}};
    std::deque<Stand> next{from};  // the nearest first
    auto reach = [&](const Stand& stand, int steps, const Stand& previous) {
        if (reached.try_emplace(stand, Reached{reached.at(previous).distance + steps, previous}).second)
            next.insert(steps == 0 ? next.begin() : next.end(), stand);
    };
    while (getGrid(from.area) && !next.empty()) {
        Stand here = next.front();
        next.pop_front();
        const SugorokuGrid& grid = *getGrid(here.area);
        if (grid.isGoal(here.at)) {
            Way way{reached.at(here).distance, {here}};
            for (; here != from; way.stands.push_back(here)) here = reached.at(here).previous;
            std::ranges::reverse(way.stands);
            return way;
        }
        const TunnelInfo* tunnel = grid.tunnelAt(here.at);
        if (tunnel && here.direction != tunnel->wayOut()) {
            reach(beyond(here.area, *tunnel), 0, here);
            continue;
        }
        for (CaravanDirection way : waysFrom(grid.roadGid(here.at), here.direction, mayTurn && here == from)) {
            const Stand ahead{here.area, here.at + Road::stepOf(way), way};
            const int road = grid.roadGid(ahead.at);
            if (!Road::isRoad(road) || Road::isTunnelMouth(road)) continue;
            const TunnelInfo* entered = grid.tunnelAt(ahead.at);
            const bool leadsInside = entered && way != entered->wayOut();  // a tunnel costs no step
            reach(ahead, leadsInside ? 0 : 1, here);
        }
    }
    return {};
}

std::optional<int> SugorokuMapService::getDistanceToGoal(int areaId, IntVec2 at, CaravanDirection direction,
                                                         bool mayTurn) const {
    auto way = findWay({areaId, at, direction}, mayTurn || player().curr_steps == 0);
    return way ? std::optional(way->distance) : std::nullopt;
}

bool SugorokuMapService::isTunnelOnShortestPath(int areaId, IntVec2 tunnel) const {
    auto way =
        findWay({player().area_id, sugoroku()->getCaravanPos(), sugoroku()->getCaravanDir()}, player().curr_steps == 0);
    auto leaves = [=](const Stand& here, const Stand& next) {
        return here.area == areaId && here.at == tunnel && next.area != areaId;
    };
    return way && std::ranges::adjacent_find(way->stands, leaves) != way->stands.end();
}

CaravanDirection SugorokuMapService::getShortestPathDirection(int areaId, IntVec2 at,
                                                              CaravanDirection direction) const {
    auto way = findWay({areaId, at, direction}, true);
    return way && way->stands.size() > 1 ? way->stands[1].direction : direction;
}
