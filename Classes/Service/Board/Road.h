#pragma once
#include "Utils/IntVec2.h"
#include <vector>

// The directions in which the party walks on the screen. In the coordinates of the board, x grows to the lower right,
// and y to the lower left.
enum class CaravanDirection { UpperLeft = 0, UpperRight = 1, LowerLeft = 2, LowerRight = 3 };

// What the player has chosen at a junction, as seen by the party. At a T-junction, Left and Right are the two roads
// that the party can take without turning back, even if one of them goes straight on.
enum class Indication { None = -2, Straight = -1, Left = 0, Right = 1, Back = 2 };

// The tiles of which roads are made, and how the party walks on them. `tile` is the number of a tile.
namespace Road {

inline constexpr int squareDistance = 4;  // the distance from one square of a road to the next, in tiles

bool isRoad(int tile);      // whether a party can walk on the tile, or enter a tunnel there
bool isCorner(int tile);    // whether the road turns or branches on this tile
bool isJunction(int tile);  // whether the road branches on this tile
bool isTunnelEntrance(int tile);
// Whether a party that walks in this direction enters a tunnel here.
bool leadsIntoTunnel(int tile, CaravanDirection direction);

IntVec2 stepOf(CaravanDirection direction);  // by how many tiles a step changes the party's x and y
CaravanDirection opposite(CaravanDirection direction);
CaravanDirection directionOf(int stored);  // converts a number from the save; if it is invalid, returns LowerLeft

// The direction in which a party walks on from a tile. `arrival` is the direction in which it was walking when it
// reached the tile. On a straight road, Indication::Right makes the party turn back, and with any other choice it goes
// on.
CaravanDirection getNextDirection(int tile, CaravanDirection arrival, Indication choice);
// The directions in which a party can arrive at a tile.
const std::vector<CaravanDirection>& getEntries(int tile);
// The directions that the player can choose on a tile; empty unless the tile is a junction.
std::vector<Indication> getIndicationList(int tile);

}  // namespace Road
