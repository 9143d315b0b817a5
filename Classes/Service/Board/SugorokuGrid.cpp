#include "Service/Board/SugorokuGrid.h"
#include "engine/base/Log.h"
#include <algorithm>

SugorokuGrid::SugorokuGrid(const engine::TileMap& map, int areaId, Rules rules)
    : _areaId(areaId), _rules(std::move(rules)) {
    readRoads(map);
    readSquares(map);
}

void SugorokuGrid::readRoads(const engine::TileMap& map) {
    const engine::TileLayer* roads = map.layer("road");
    if (!roads) return engine::logError("The board of area %d has no roads", _areaId);
    for (int y = 0; y < roads->height; ++y)
        for (int x = 0; x < roads->width; ++x)
            if (int gid = static_cast<int>(roads->gid(x, y)) - _rules.firstRoad + 191; Road::isRoad(gid))
                _squares[{x, y}].roadGid = gid;

    for (auto& [at, square] : _squares)
        for (int i = 0; i < 4; ++i)
            if (IntVec2 next = at + Road::stepOf(CaravanDirection(i)); _squares.contains(next))
                square.links[CaravanDirection(i)] = next;
}

IntVec2 SugorokuGrid::tileOf(const engine::TileMap& map, const engine::ObjectGroup& group,
                             const engine::MapObject& object) {
    constexpr int unit = 60;
    float fromTop = map.size().height - object.position.y - object.size.height - group.offset.y;
    return {static_cast<int>(object.position.x) / unit - 1, static_cast<int>(fromTop) / unit - 1};
}

static std::optional<CaravanDirection> sideOf(const std::string& text) {
    using enum CaravanDirection;
    constexpr std::pair<const char*, CaravanDirection> sides[] = {
        {"左上", UpperLeft}, {"右上", UpperRight}, {"左下", LowerLeft}, {"右下", LowerRight}};
    for (auto [name, side] : sides)
        if (text == name) return side;
    return {};
}

void SugorokuGrid::readSquares(const engine::TileMap& map) {
    const engine::ObjectGroup* group = map.group("square");
    if (!group) return engine::logError("The board of area %d has no squares", _areaId);
    for (const engine::MapObject& object : group->objects) {
        IntVec2 tile = tileOf(map, *group, object);
        IntVec2 at{tile.x - 2, tile.y};
        SquareInfo& square = _squares[at];
        square.kind =
            object.gid == _rules.tunnelSquare ? GimmickGID::Tunnel : GimmickGID(object.gid - _rules.firstSquare + 8);
        square.properties = object.properties;
        if (square.kind != GimmickGID::Tunnel) continue;
        const engine::Value tunnel(object.properties);
        _tunnels.push_back(
            {at, tunnel["area_id"].asInt(), tunnel["tunnel_id"].asInt(), sideOf(tunnel["direction"].asText())});
    }
}

const SquareInfo* SugorokuGrid::square(IntVec2 at) const {
    auto found = _squares.find(at);
    return found == _squares.end() ? nullptr : &found->second;
}

int SugorokuGrid::roadGid(IntVec2 at) const {
    const SquareInfo* here = square(at);
    return here ? here->roadGid : 0;
}

int SugorokuGrid::gidAhead(IntVec2 at, CaravanDirection direction) const {
    return roadGid(at + Road::stepOf(direction));
}

// ---- Places ----

int SugorokuGrid::townAt(IntVec2 at) const {
    const SquareInfo* here = square(at);
    return here && here->kind == GimmickGID::Goal ? engine::Value(here->properties)["dest_id"].asInt() : 0;
}

bool SugorokuGrid::isGoal(IntVec2 at) const { return _rules.destination != 0 && townAt(at) == _rules.destination; }

std::optional<IntVec2> SugorokuGrid::getGoalPos(int destinationId) const {
    for (const auto& [at, square] : _squares)
        if (square.kind == GimmickGID::Goal && townAt(at) == destinationId) return at;
    return {};
}

// ---- Tunnels ----

const TunnelInfo* SugorokuGrid::tunnelAt(IntVec2 square) const {
    auto tunnel = std::ranges::find(_tunnels, square, &TunnelInfo::at);
    return tunnel == _tunnels.end() ? nullptr : &*tunnel;
}

const TunnelInfo* SugorokuGrid::getNearestTunnelInfo(IntVec2 at) const {
    auto nearest = std::ranges::min_element(_tunnels, {}, [at](const TunnelInfo& tunnel) {
        return std::abs(static_cast<long>(tunnel.at.x) - at.x) + std::abs(static_cast<long>(tunnel.at.y) - at.y);
    });
    return nearest == _tunnels.end() ? nullptr : &*nearest;
}

const TunnelInfo* SugorokuGrid::findTunnel(int areaId, int tunnelId) const {
    for (const TunnelInfo& tunnel : _tunnels)
        if (tunnel.areaId == areaId && tunnel.tunnelId == tunnelId) return &tunnel;
    return nullptr;
}

// ---- Walking ----

int SugorokuGrid::walkStraight(Walk& walk) const {
    int squares = 0;
    while (walk.stepsLeft > 0) {
        const int ahead = gidAhead(walk.at, walk.direction);
        if (Road::isTunnelMouth(ahead)) break;
        if (!Road::isRoad(ahead)) {
            walk.stepsLeft = 0;  // a dead end
            break;
        }
        walk.at = walk.at + Road::stepOf(walk.direction);
        --walk.stepsLeft;
        ++squares;
        if (isGoal(walk.at)) walk.stepsLeft = 0;
        walk.isStopped = _rules.stops.contains(square(walk.at)->kind);
        if (walk.isStopped || Road::isCorner(roadGid(walk.at))) break;
    }
    return squares;
}

std::vector<MoveActionInfo> SugorokuGrid::walkOn(Walk& walk) const {
    std::vector<MoveActionInfo> legs;
    CaravanDirection way = walk.direction;
    // A direction that the player chose, or a corner that the party starts on, applies before the first step.
    bool turnsAtOnce = walk.choice != Indication::None || Road::isCorner(roadGid(walk.at));
    walk.isStopped = false;
    while (walk.stepsLeft > 0) {
        walk.direction = way;
        const int squares = turnsAtOnce ? 0 : walkStraight(walk);
        const int here = roadGid(walk.at), ahead = gidAhead(walk.at, way);
        legs.push_back({squares, way, Road::isTunnelMouth(ahead) && !Road::isCorner(here) ? ahead : here});
        // A corner leads on by itself; everywhere else it takes the player's choice.
        const bool leadsOn = walk.choice != Indication::None || Road::isStraightCorner(here);
        if (walk.isStopped || !leadsOn || (squares == 0 && !turnsAtOnce)) break;
        way = Road::getNextDirection(here, way, std::exchange(walk.choice, Indication::None));
        turnsAtOnce = false;
    }
    return legs;
}
