#include "Service/Board/Road.h"
#include "engine/base/Log.h"
#include <algorithm>

using enum CaravanDirection;

namespace Road {

namespace {

constexpr int firstRoad = 191, firstCorner = 193, firstJunction = 197, crossRoads = 201;
constexpr int firstTunnel = 204, lastTunnel = 207;

// For each tile of a road, the directions in which a party may step onto it. The first row is for the tile firstRoad.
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

// After an error in the map or in the player's choice, the party goes on in this direction.
CaravanDirection getFallback(int tile) {
    constexpr CaravanDirection fallbacks[] = {UpperRight, LowerRight, UpperLeft,  UpperRight,
                                              UpperRight, UpperLeft,  LowerRight, LowerRight};
    return fallbacks[tile - firstCorner];
}

CaravanDirection toTheRightOf(CaravanDirection direction) {
    constexpr CaravanDirection clockwise[] = {UpperRight, LowerRight, UpperLeft, LowerLeft};
    return clockwise[static_cast<int>(direction)];
}
CaravanDirection toTheLeftOf(CaravanDirection direction) { return opposite(toTheRightOf(direction)); }

bool canEnter(int tile, CaravanDirection direction) { return std::ranges::count(getEntries(tile), direction) > 0; }
bool canLeave(int tile, CaravanDirection direction) { return canEnter(tile, opposite(direction)); }

std::vector<CaravanDirection> getDirectionsAhead(int tile, CaravanDirection arrival) {
    std::vector<CaravanDirection> ahead;
    for (CaravanDirection direction : {toTheLeftOf(arrival), arrival, toTheRightOf(arrival)})
        if (canLeave(tile, direction)) ahead.push_back(direction);
    return ahead;
}

}  // namespace

bool isRoad(int tile) { return (tile >= firstRoad && tile <= crossRoads) || isTunnelEntrance(tile); }
bool isCorner(int tile) { return tile >= firstCorner && tile <= crossRoads; }
bool isJunction(int tile) { return tile >= firstJunction && tile <= crossRoads; }
bool isTunnelEntrance(int tile) { return tile >= firstTunnel && tile <= lastTunnel; }

bool leadsIntoTunnel(int tile, CaravanDirection direction) {
    constexpr CaravanDirection inward[] = {UpperRight, LowerRight, UpperLeft, LowerLeft};
    return isTunnelEntrance(tile) && inward[tile - firstTunnel] == direction;
}

IntVec2 stepOf(CaravanDirection direction) {
    constexpr IntVec2 steps[] = {{-squareDistance, 0}, {0, -squareDistance}, {0, squareDistance}, {squareDistance, 0}};
    return steps[static_cast<int>(direction)];
}

CaravanDirection opposite(CaravanDirection direction) { return CaravanDirection(3 - static_cast<int>(direction)); }
CaravanDirection directionOf(int stored) { return stored >= 0 && stored < 4 ? CaravanDirection(stored) : LowerLeft; }

const std::vector<CaravanDirection>& getEntries(int tile) {
    static const std::vector<CaravanDirection> none;
    return tile >= firstRoad && tile <= crossRoads ? entries[tile - firstRoad] : none;
}

static bool isChoiceMissing(int tile, Indication choice) {
    const bool isTJunction = isJunction(tile) && tile != crossRoads;
    const bool hasChosen = choice != Indication::None && choice != Indication::Straight;
    return isTJunction && !hasChosen;
}

static CaravanDirection followStraightRoad(int tile, CaravanDirection arrival, Indication choice) {
    const bool turnsBack = choice == Indication::Right && canEnter(tile, arrival);
    return turnsBack ? opposite(arrival) : arrival;
}

// Turns the player's choice, such as "left", into a direction on the board. `arrival`: the direction in which the party
// has walked until now.
static CaravanDirection turnAtJunction(int tile, CaravanDirection arrival, Indication choice) {
    const std::vector<CaravanDirection> leftToRight = getDirectionsAhead(tile, arrival);
    switch (choice) {
    case Indication::Left: return leftToRight.front();
    case Indication::Right: return leftToRight.back();
    case Indication::Back: return opposite(arrival);
    case Indication::Straight:
    case Indication::None: break;
    }
    // Straight on, which is only possible at crossroads. For a T-junction, getNextDirection() has made sure that the
    // player has chosen a turn.
    return arrival;
}

// The direction in which the party leaves a tile of the road:
//
//     straight road:  straight on; also back, if the player chooses this before a trip's first step
//     corner:         the only way ahead
//     junction:       the way that the player has chosen
//
// Even after an error in the map or in the player's choice, the party gets a direction, so that the game goes on.
CaravanDirection getNextDirection(int tile, CaravanDirection arrival, Indication choice) {
    if (getEntries(tile).empty()) {
        engine::logError("The tile %d is no piece of road", tile);
        return arrival;
    }
    const bool isStraightRoad = !isCorner(tile);  // isCorner() is also true for junctions
    if (isStraightRoad) return followStraightRoad(tile, arrival, choice);

    // Errors: no road leads here from where the party was, or the player has not chosen a way at a T-junction.
    if (!canEnter(tile, arrival) || isChoiceMissing(tile, choice)) {
        engine::logError("The road piece %d has no way for direction %d and choice %d", tile, static_cast<int>(arrival),
                         static_cast<int>(choice));
        return getFallback(tile);
    }
    if (isJunction(tile)) return turnAtJunction(tile, arrival, choice);
    return getDirectionsAhead(tile, arrival).front();
}

std::vector<Indication> getIndicationList(int tile) {
    if (!isJunction(tile)) return {};
    std::vector<Indication> choices{Indication::Left, Indication::Right, Indication::Back};
    if (tile == crossRoads) choices.push_back(Indication::Straight);
    return choices;
}

}  // namespace Road
