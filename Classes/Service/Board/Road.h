#pragma once
#include "Utils/IntVec2.h"
#include <vector>

// Directions on the screen. In the coordinates of the board, x grows to the lower right, and y to the lower left.
enum class CaravanDirection { UpperLeft = 0, UpperRight = 1, LowerLeft = 2, LowerRight = 3 };

// The player's choice at a junction, relative to the direction in which the party walks. A T-junction has no Straight:
// if one of its roads goes straight on, that road counts as the left or the right one.
enum class Indication { None = -2, Straight = -1, Left = 0, Right = 1, Back = 2 };

// `tile` is a tile's number in the tile set of the main boards.
namespace Road {

inline constexpr int squareDistance = 4;  // in tiles

bool isRoad(int tile);    // also true for the entrance of a tunnel
bool isCorner(int tile);  // also true for junctions
bool isJunction(int tile);
bool isTunnelEntrance(int tile);
bool leadsIntoTunnel(int tile, CaravanDirection direction);

IntVec2 stepOf(CaravanDirection direction);  // the change of x and y, in tiles
CaravanDirection opposite(CaravanDirection direction);
CaravanDirection directionOf(int stored);  // `stored`: from the save; LowerLeft if it is invalid

// `arrival`: the direction in which the party has reached the tile. On a straight road, Indication::Right turns the
// party back, and every other choice lets it go on.
CaravanDirection getNextDirection(int tile, CaravanDirection arrival, Indication choice);
// The directions in which a party may be walking when it steps onto a tile.
const std::vector<CaravanDirection>& getEntries(int tile);
// Empty unless the tile is a junction.
std::vector<Indication> getIndicationList(int tile);

}  // namespace Road
