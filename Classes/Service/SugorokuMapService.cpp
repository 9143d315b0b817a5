#include "Service/SugorokuMapService.h"
#include "DataModel/AreaEntity.h"
#include "DataModel/DAO/SqliteDAOTmpl.h"
#include "engine/base/Log.h"
#include <algorithm>
#include <set>

using engine::Value;

void SugorokuMapService::initMapList() {
    _grids.clear();
    _neighbours.clear();
    _lastWay.clear();
    std::vector<AreaEntity> areas;
    SqliteDAOTmpl<AreaEntity>::getInstance()->getAllEntityDataList(areas);
    for (const AreaEntity& area : areas)
        if (auto map = engine::loadTileMap(area.tmx_path_v2)) _grids.emplace(area.id, SugorokuGrid(*map, area.id));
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
            if (distance > 0 && grid.isNode(next)) neighbours[{grid.areaId(), next}] = distance;
        }
    }
}

// The two ends of a tunnel carry the same number, and each names the other's area.
void SugorokuMapService::linkTunnels(const SugorokuGrid& grid) {
    auto otherEnd = [&](const Value& tunnel) -> std::optional<Place> {
        const SugorokuGrid* other = getGrid(tunnel["area_id"].asInt());
        if (!other) return {};
        for (const auto& [at, square] : other->squares()) {
            Value end(square.properties);
            if (square.kind == GimmickGID::Tunnel && end["area_id"].asInt() == grid.areaId() &&
                end["tunnel_id"].asInt() == tunnel["tunnel_id"].asInt())
                return Place(other->areaId(), at);
        }
        return {};
    };
    for (const auto& [at, square] : grid.squares()) {
        if (square.kind != GimmickGID::Tunnel) continue;
        if (auto end = otherEnd(square.properties))
            _neighbours[{grid.areaId(), at}][*end] = 1;
        else
            engine::logError("The tunnel at %d,%d of area %d leads nowhere", at.x, at.y, grid.areaId());
    }
}

std::optional<SugorokuMapService::Way> SugorokuMapService::findWay(Place from, std::optional<Place> without) const {
    std::map<Place, std::pair<int, Place>> reached{{from, {0, from}}};  // distance, and from where
    std::set<std::pair<int, Place>> next{{0, from}};
    while (!next.empty()) {
        auto [distance, here] = *next.begin();
        next.erase(next.begin());
        if (getGrid(here.first)->isGoal(here.second)) {
            Way way{distance, {here}};
            for (; here != from; way.nodes.push_back(here)) here = reached.at(here).second;
            std::reverse(way.nodes.begin(), way.nodes.end());
            return way;
        }
        auto neighbours = _neighbours.find(here);
        if (neighbours == _neighbours.end()) continue;
        for (auto [neighbour, length] : neighbours->second) {
            if (here == from && without == neighbour) continue;
            auto known = reached.find(neighbour);
            if (known != reached.end() && known->second.first <= distance + length) continue;
            if (known != reached.end()) next.erase({known->second.first, neighbour});
            reached[neighbour] = {distance + length, here};
            next.insert({distance + length, neighbour});
        }
    }
    return {};
}

std::optional<int> SugorokuMapService::getDistanceToGoal(int areaId, IntVec2 at, CaravanDirection direction) {
    const SugorokuGrid* grid = getGrid(areaId);
    if (!grid) return {};
    int distance = 0;
    if (!grid->isNode(at)) at = nextNode(*grid, at, direction, distance);
    // On a corner the party does not turn round.
    std::optional<Place> behind;
    if (int ignored = 0; Road::isStraightCorner(grid->roadGid(at)))
        behind = Place(areaId, nextNode(*grid, at, Road::opposite(direction), ignored));
    auto way = findWay({areaId, at}, behind);
    if (!way) return {};
    _lastWay = way->nodes;
    return distance + way->distance;
}

CaravanDirection SugorokuMapService::getShortestPathDirection(int areaId, IntVec2 at, CaravanDirection direction) {
    const SugorokuGrid* grid = getGrid(areaId);
    const SquareInfo* square = grid ? grid->square(at) : nullptr;
    if (!square) return direction;
    std::optional<std::pair<int, CaravanDirection>> best;
    std::vector<CaravanDirection> ways{Road::opposite(direction)};  // of two equal ways on a road, back
    for (const auto& [way, next] : square->links) ways.push_back(way);
    for (CaravanDirection way : ways) {
        int distance = 0;
        IntVec2 node = nextNode(*grid, at, way, distance);
        auto rest = distance > 0 ? findWay({areaId, node}) : std::nullopt;
        if (!rest || (best && best->first <= distance + rest->distance)) continue;
        best = {distance + rest->distance, way};
        _lastWay = rest->nodes;
    }
    return best ? best->second : direction;
}

bool SugorokuMapService::isTunnelOnShortestPath(int areaId, IntVec2 tunnel) const {
    return std::find(_lastWay.begin(), _lastWay.end(), Place(areaId, tunnel)) != _lastWay.end();
}
