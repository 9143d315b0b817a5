#include "Service/Board/Road.h"
#include "engine/base/Log.h"
#include <algorithm>

using enum CaravanDirection;

namespace Road {

namespace {

constexpr int firstPiece = 191, firstCorner = 193, firstJunction = 197, crossRoads = 201, firstMouth = 204,
              lastMouth = 207;

// For each road piece, the directions in which it can be entered.
const std::vector<CaravanDirection> entries[] = {
    {UpperLeft, LowerRight},  // straight, along x
    {LowerLeft, UpperRight},  // straight, along y
    {UpperLeft, LowerLeft},   // corners
    {UpperLeft, UpperRight},
    {UpperRight, LowerRight},
    {LowerLeft, LowerRight},
    {UpperLeft, LowerLeft, UpperRight},  // T-junctions
    {UpperLeft, LowerLeft, LowerRight},
    {UpperLeft, UpperRight, LowerRight},
    {LowerLeft, UpperRight, LowerRight},
    {UpperLeft, LowerLeft, UpperRight, LowerRight},  // crossroads
};

// Where corners and T-junctions send a walker who arrives in a direction that they have no entry for.
constexpr CaravanDirection fallbacks[] = {UpperRight, LowerRight, UpperLeft,  UpperRight,
                                          UpperRight, UpperLeft,  LowerRight, LowerRight};

CaravanDirection toTheRightOf(CaravanDirection direction) {
    constexpr CaravanDirection clockwise[] = {UpperRight, LowerRight, UpperLeft, LowerLeft};
    return clockwise[static_cast<int>(direction)];
}
CaravanDirection toTheLeftOf(CaravanDirection direction) { return opposite(toTheRightOf(direction)); }

bool hasArm(int gid, CaravanDirection direction) {
    const auto& ways = getEntries(gid);
    return std::find(ways.begin(), ways.end(), opposite(direction)) != ways.end();
}

}  // namespace

bool isRoad(int gid) { return (gid >= firstPiece && gid <= crossRoads) || isTunnelMouth(gid); }
bool isCorner(int gid) { return gid >= firstCorner && gid <= crossRoads; }
bool isStraightCorner(int gid) { return gid >= firstCorner && gid < firstJunction; }
bool isJunction(int gid) { return gid >= firstJunction && gid <= crossRoads; }
bool isTunnelMouth(int gid) { return gid >= firstMouth && gid <= lastMouth; }

bool leadsIntoTunnel(int gid, CaravanDirection direction) {
    constexpr CaravanDirection ways[] = {UpperRight, LowerRight, UpperLeft, LowerLeft};
    return isTunnelMouth(gid) && ways[gid - firstMouth] == direction;
}

IntVec2 stepOf(CaravanDirection direction) {
    constexpr IntVec2 steps[] = {{-squareDistance, 0}, {0, -squareDistance}, {0, squareDistance}, {squareDistance, 0}};
    return steps[static_cast<int>(direction)];
}

CaravanDirection opposite(CaravanDirection direction) { return CaravanDirection(3 - static_cast<int>(direction)); }
CaravanDirection directionOf(int stored) { return stored >= 0 && stored < 4 ? CaravanDirection(stored) : LowerLeft; }

const std::vector<CaravanDirection>& getEntries(int gid) {
    static const std::vector<CaravanDirection> none;
    return gid >= firstPiece && gid <= crossRoads ? entries[gid - firstPiece] : none;
}

CaravanDirection getNextDirection(int gid, CaravanDirection arrival, Indication choice) {
    if (getEntries(gid).empty()) {
        engine::logError("The tile %d is no piece of road", gid);
        return arrival;
    }
    CaravanDirection back = opposite(arrival);
    if (!isCorner(gid)) return choice == Indication::Right && hasArm(gid, back) ? back : arrival;
    bool lacksChoice = isJunction(gid) && gid != crossRoads && choice < Indication::Left;
    if (!hasArm(gid, back) || lacksChoice) {
        engine::logError("The road piece %d has no way for direction %d and choice %d", gid, static_cast<int>(arrival),
                         static_cast<int>(choice));
        return fallbacks[gid - firstCorner];
    }
    if (choice == Indication::Back && isJunction(gid)) return back;

    std::vector<CaravanDirection> ahead;  // from left to right
    for (CaravanDirection way : {toTheLeftOf(arrival), arrival, toTheRightOf(arrival)})
        if (hasArm(gid, way)) ahead.push_back(way);
    if (gid == crossRoads && choice != Indication::Left && choice != Indication::Right) return arrival;
    return choice == Indication::Right ? ahead.back() : ahead.front();
}

std::vector<Indication> getIndicationList(int gid) {
    if (!isJunction(gid)) return {};
    std::vector<Indication> choices{Indication::Left, Indication::Right, Indication::Back};
    if (gid == crossRoads) choices.push_back(Indication::Straight);
    return choices;
}

}  // namespace Road
