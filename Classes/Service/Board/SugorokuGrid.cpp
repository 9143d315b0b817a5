#include "Service/Board/SugorokuGrid.h"
#include "engine/base/Log.h"
#include <algorithm>

SugorokuGrid::SugorokuGrid(const engine::TileMap& map, int areaId, Rules rules)
    : _areaId(areaId), _rules(std::move(rules)) {
    readRoads(map);
    readSquares(map);
}

static void linkNeighbours(std::map<IntVec2, SquareInfo>& squares) {
    using enum CaravanDirection;
    for (auto& [at, square] : squares) {
        for (CaravanDirection direction : {UpperLeft, UpperRight, LowerLeft, LowerRight}) {
            const IntVec2 neighbour = at + Road::stepOf(direction);
            if (squares.contains(neighbour)) square.links[direction] = neighbour;
        }
    }
}

void SugorokuGrid::readRoads(const engine::TileMap& map) {
    const engine::TileLayer* roads = map.layer("road");
    if (!roads) {
        engine::logError("The board of area %d has no roads", _areaId);
        return;
    }
    for (int y = 0; y < roads->height; ++y) {
        for (int x = 0; x < roads->width; ++x) {
            // The map files of events number the road tiles differently. `tile` is the number on the main boards.
            const int tile = static_cast<int>(roads->gid(x, y)) - _rules.firstRoad + Rules::mainFirstRoad;
            if (Road::isRoad(tile)) _squares[{x, y}].roadTile = tile;
        }
    }
    linkNeighbours(_squares);
}

// The map file counts pixels from the lower left corner, and the result counts tiles from the upper left corner.
IntVec2 SugorokuGrid::tileOf(const engine::TileMap& map, const engine::ObjectGroup& group,
                             const engine::MapObject& object) {
    constexpr int tileSize = 60;
    const float fromTop = map.size().height - object.position.y - object.size.height - group.offset.y;
    return {static_cast<int>(object.position.x) / tileSize - 1, static_cast<int>(fromTop) / tileSize - 1};
}

// `text`: on which side of its square a tunnel lies, as the map file puts it.
static std::optional<CaravanDirection> sideOf(const std::string& text) {
    using enum CaravanDirection;
    constexpr std::pair<const char*, CaravanDirection> sides[] = {
        {"左上", UpperLeft}, {"右上", UpperRight}, {"左下", LowerLeft}, {"右下", LowerRight}};
    for (auto [name, side] : sides)
        if (text == name) return side;
    return {};
}

static TunnelInfo readTunnel(IntVec2 at, const engine::Properties& properties) {
    const engine::Value tunnel(properties);
    return {at, tunnel["area_id"].asInt(), tunnel["tunnel_id"].asInt(), sideOf(tunnel["direction"].asText())};
}

GimmickGID SugorokuGrid::kindOf(const engine::MapObject& object) const {
    if (object.gid == _rules.tunnelSquare) return GimmickGID::Tunnel;
    const int positionInList = object.gid - _rules.firstSquare;
    return GimmickGID(Rules::mainFirstSquare + positionInList);
}

// Reads what stands on the squares, such as towns and tunnels.
void SugorokuGrid::readSquares(const engine::TileMap& map) {
    const engine::ObjectGroup* group = map.group("square");
    if (!group) {
        engine::logError("The board of area %d has no squares", _areaId);
        return;
    }
    for (const engine::MapObject& object : group->objects) {
        // The object is the square's picture, which lies beside the square's road tile.
        const IntVec2 at = tileOf(map, *group, object) - roadToPicture;
        SquareInfo& square = _squares[at];
        square.kind = kindOf(object);
        square.properties = object.properties;
        if (square.kind == GimmickGID::Tunnel) _tunnels.push_back(readTunnel(at, object.properties));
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

const TunnelInfo* SugorokuGrid::findTunnel(int otherAreaId, int tunnelId) const {
    for (const TunnelInfo& tunnel : _tunnels)
        if (tunnel.otherAreaId == otherAreaId && tunnel.tunnelId == tunnelId) return &tunnel;
    return nullptr;
}

// ---- Walking ----

// The party walks straight on until it has no steps left, or comes to a corner, a junction, a tunnel or a square that
// stops it. Returns how many squares it has walked.
int SugorokuGrid::walkStraight(Walk& walk) const {
    int squares = 0;
    while (walk.stepsLeft > 0) {
        const int ahead = roadTileAhead(walk.at, walk.direction);
        if (Road::isTunnelEntrance(ahead)) break;  // the party walks its remaining steps on the other side
        const bool isDeadEnd = !Road::isRoad(ahead);
        if (isDeadEnd) {
            walk.stepsLeft = 0;
            break;
        }
        walk.at = walk.at + Road::stepOf(walk.direction);
        --walk.stepsLeft;
        ++squares;
        if (isGoal(walk.at)) walk.stepsLeft = 0;  // the party never walks past the trip's destination
        walk.isStopped = _rules.stops.contains(square(walk.at)->kind);
        const bool isAtCornerOrJunction = Road::isCorner(roadTile(walk.at));
        if (walk.isStopped || isAtCornerOrJunction) break;
    }
    return squares;
}

// The road tile at the end of a straight part. In front of a tunnel, the tile of its entrance instead, which tells
// SugorokuMap that the party enters the tunnel.
int SugorokuGrid::endTileOf(const Walk& walk) const {
    const int here = roadTile(walk.at);
    const int ahead = roadTileAhead(walk.at, walk.direction);
    const bool goesIntoTunnel = Road::isTunnelEntrance(ahead) && !Road::isCorner(here);
    return goesIntoTunnel ? ahead : here;
}

// Moves the party after a throw, and again when something has stopped it on its way. Where it stands, the party
//
//     waits          at a junction, until the player has chosen a direction
//     turns first    at a corner, or if the player has chosen a direction
//     walks on       anywhere else
//
// Returns its way up to the next stop in straight parts, for the animation.
std::vector<MoveActionInfo> SugorokuGrid::continueWalk(Walk& walk, Indication choice) const {
    std::vector<MoveActionInfo> parts;
    walk.isStopped = false;  // the party leaves the square that has stopped it
    if (walk.stepsLeft <= 0) return parts;

    const int start = roadTile(walk.at);
    const bool hasChosen = choice != Indication::None;  // at a junction, or before a trip's first step
    const bool isAtCornerOrJunction = Road::isCorner(start);
    if (hasChosen || isAtCornerOrJunction) {
        // For the animation of a turn, the first part has no squares. It only tells in which direction the party has
        // looked until now.
        parts.push_back({.squares = 0, .direction = walk.direction, .endTile = endTileOf(walk)});
        const bool hasToChoose = Road::isJunction(start) && !hasChosen;
        if (hasToChoose) return parts;
        walk.direction = Road::getNextDirection(start, walk.direction, choice);
    }
    walkToNextStop(walk, parts);
    return parts;
}

// Moves the party along the road, also around corners, until it has to stop. Adds the straight parts of its way to
// `parts`.
void SugorokuGrid::walkToNextStop(Walk& walk, std::vector<MoveActionInfo>& parts) const {
    while (true) {
        const int squares = walkStraight(walk);  // moves the party; 0 in front of a tunnel or at the end of the road
        parts.push_back({squares, walk.direction, endTileOf(walk)});
        const int here = roadTile(walk.at);
        const bool hasToStop = squares == 0 || walk.stepsLeft == 0 || walk.isStopped || Road::isJunction(here);
        if (hasToStop) return;
        // The party can walk further, but no longer straight on. So it is at a corner or in front of a tunnel, behind
        // which a new walk begins.
        const bool isTunnelAhead = !Road::isCorner(here);
        if (isTunnelAhead) return;
        walk.direction = Road::getNextDirection(here, walk.direction, Indication::None);
    }
}
