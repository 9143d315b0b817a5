#include "Service/Board/SugorokuGrid.h"
#include "engine/base/Log.h"
#include <algorithm>

SugorokuGrid::SugorokuGrid(const engine::TileMap& map, int areaId, Rules rules)
    : _areaId(areaId), _rules(std::move(rules)) {
    readRoads(map);
    readSquares(map);
}

// Notes for each square in which directions it has neighbours.
static void linkNeighbours(std::map<IntVec2, SquareInfo>& squares) {
    using enum CaravanDirection;
    for (auto& [at, square] : squares) {
        for (CaravanDirection direction : {UpperLeft, UpperRight, LowerLeft, LowerRight}) {
            const IntVec2 neighbour = at + Road::stepOf(direction);
            if (squares.contains(neighbour)) square.links[direction] = neighbour;
        }
    }
}

// Reads the tiles of the roads, and links each with its neighbours. The maps of events number their tiles differently,
// so the numbers are converted to those of the land's maps.
void SugorokuGrid::readRoads(const engine::TileMap& map) {
    const engine::TileLayer* roads = map.layer("road");
    if (!roads) {
        engine::logError("The board of area %d has no roads", _areaId);
        return;
    }
    for (int y = 0; y < roads->height; ++y) {
        for (int x = 0; x < roads->width; ++x) {
            const int tile = static_cast<int>(roads->gid(x, y)) - _rules.firstRoad + Rules::landFirstRoad;
            if (Road::isRoad(tile)) _squares[{x, y}].roadTile = tile;
        }
    }
    linkNeighbours(_squares);
}

// In the map file, an object has its position in pixels from the lower left. This converts it to tiles from the upper
// left.
IntVec2 SugorokuGrid::tileOf(const engine::TileMap& map, const engine::ObjectGroup& group,
                             const engine::MapObject& object) {
    constexpr int tileSize = 60;
    const float fromTop = map.size().height - object.position.y - object.size.height - group.offset.y;
    return {static_cast<int>(object.position.x) / tileSize - 1, static_cast<int>(fromTop) / tileSize - 1};
}

// Reads the property "direction" of a tunnel.
static std::optional<CaravanDirection> sideOf(const std::string& text) {
    using enum CaravanDirection;
    constexpr std::pair<const char*, CaravanDirection> sides[] = {
        {"左上", UpperLeft}, {"右上", UpperRight}, {"左下", LowerLeft}, {"右下", LowerRight}};
    for (auto [name, side] : sides)
        if (text == name) return side;
    return {};
}

// Reads what stands on the squares, such as towns and tunnels. The maps of events have other numbers for them, which
// are converted to those of GimmickGID: that of the tunnel by itself, and all others by the same distance.
void SugorokuGrid::readSquares(const engine::TileMap& map) {
    const engine::ObjectGroup* group = map.group("square");
    if (!group) {
        engine::logError("The board of area %d has no squares", _areaId);
        return;
    }
    for (const engine::MapObject& object : group->objects) {
        const IntVec2 tile = tileOf(map, *group, object);
        const IntVec2 at{tile.x - 2, tile.y};  // the picture is drawn two tiles beside its piece of road
        SquareInfo& square = _squares[at];
        const bool isTunnel = object.gid == _rules.tunnelSquare;
        const int number = object.gid - _rules.firstSquare + Rules::landFirstSquare;
        square.kind = isTunnel ? GimmickGID::Tunnel : GimmickGID(number);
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

int SugorokuGrid::roadTile(IntVec2 at) const {
    const SquareInfo* here = square(at);
    return here ? here->roadTile : 0;
}

int SugorokuGrid::roadTileAhead(IntVec2 at, CaravanDirection direction) const {
    return roadTile(at + Road::stepOf(direction));
}

// ---- Towns ----

int SugorokuGrid::townAt(IntVec2 at) const {
    const SquareInfo* here = square(at);
    const bool isTown = here && here->kind == GimmickGID::Goal;
    return isTown ? engine::Value(here->properties)["dest_id"].asInt() : 0;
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
    auto distance = [at](const TunnelInfo& tunnel) {
        return std::abs(static_cast<long>(tunnel.at.x) - at.x) + std::abs(static_cast<long>(tunnel.at.y) - at.y);
    };
    auto nearest = std::ranges::min_element(_tunnels, {}, distance);
    return nearest == _tunnels.end() ? nullptr : &*nearest;
}

const TunnelInfo* SugorokuGrid::findTunnel(int areaId, int tunnelId) const {
    for (const TunnelInfo& tunnel : _tunnels)
        if (tunnel.areaId == areaId && tunnel.tunnelId == tunnelId) return &tunnel;
    return nullptr;
}

// ---- Walking ----

// Moves the party straight on until it comes to a corner, a junction, a tunnel or a square that stops it, or until its
// steps are used up. Returns how many squares it has walked. At the goal and at a dead end, the steps left are lost.
int SugorokuGrid::walkStraight(Walk& walk) const {
    int squares = 0;
    while (walk.stepsLeft > 0) {
        const int ahead = roadTileAhead(walk.at, walk.direction);
        if (Road::isTunnelEntrance(ahead)) break;
        const bool isDeadEnd = !Road::isRoad(ahead);
        if (isDeadEnd) {
            walk.stepsLeft = 0;
            break;
        }
        walk.at = walk.at + Road::stepOf(walk.direction);
        --walk.stepsLeft;
        ++squares;
        if (isGoal(walk.at)) walk.stepsLeft = 0;
        walk.isStopped = _rules.stops.contains(square(walk.at)->kind);
        if (walk.isStopped || Road::isCorner(roadTile(walk.at))) break;
    }
    return squares;
}

// Moves the party until its steps are used up, or until it has to stop: at a junction, where the player chooses the
// way, at a tunnel, or on a square that stops it. Returns the straight parts of the way, for the animation. If the
// party turns before its first step, the first part has no squares, and only tells from which direction it turns.
std::vector<MoveActionInfo> SugorokuGrid::continueWalk(Walk& walk) const {
    std::vector<MoveActionInfo> parts;
    CaravanDirection direction = walk.direction;
    // The party turns before its first step when the player has chosen a direction, or when it stands on a corner.
    bool turnsFirst = walk.choice != Indication::None || Road::isCorner(roadTile(walk.at));
    walk.isStopped = false;
    while (walk.stepsLeft > 0) {
        walk.direction = direction;
        const int squares = turnsFirst ? 0 : walkStraight(walk);
        const int here = roadTile(walk.at);
        const int ahead = roadTileAhead(walk.at, direction);
        const bool endsAtTunnel = Road::isTunnelEntrance(ahead) && !Road::isCorner(here);
        const int endTile = endsAtTunnel ? ahead : here;  // by the entrance, the board knows that the party goes in
        parts.push_back({squares, direction, endTile});

        const bool isBlocked = squares == 0 && !turnsFirst;  // by a tunnel or a dead end
        if (walk.isStopped || isBlocked) break;
        // A corner turns the party by itself. Everywhere else it needs the player's choice.
        const bool canTurn = Road::isStraightCorner(here) || walk.choice != Indication::None;
        if (!canTurn) break;
        direction = Road::getNextDirection(here, direction, walk.choice);
        walk.choice = Indication::None;  // the choice is for one junction only
        turnsFirst = false;
    }
    return parts;
}
