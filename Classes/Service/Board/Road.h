#pragma once
#include "Utils/IntVec2.h"
#include <vector>

// The directions in which the party walks, as seen on the screen. The board's x grows to the lower right, its y to the
// lower left.
enum class CaravanDirection { UpperLeft = 0, UpperRight = 1, LowerLeft = 2, LowerRight = 3 };

// What the player chose at a junction, seen in the direction of travel. At a T-junction Left and Right are the two ways
// that lie ahead, wherever they lead.
enum class Indication { None = -2, Straight = -1, Left = 0, Right = 1, Back = 2 };

// The pieces that roads are laid with, and the mouths of tunnels. Squares lie four tiles apart.
namespace Road {

inline constexpr int squareDistance = 4;

bool isRoad(int gid);
bool isCorner(int gid);          // any piece that turns or branches
bool isStraightCorner(int gid);  // a piece that turns without branching
bool isJunction(int gid);
bool isTunnelMouth(int gid);
bool leadsIntoTunnel(int gid, CaravanDirection direction);  // whether a party going that way enters it

IntVec2 stepOf(CaravanDirection direction);  // from one square to the next, in tiles
CaravanDirection opposite(CaravanDirection direction);
CaravanDirection directionOf(int stored);  // for a number that means none, the direction of a new party

// In which direction a walker leaves a piece. On a straight road Right means turning back.
CaravanDirection getNextDirection(int gid, CaravanDirection arrival, Indication choice);
// In which directions a piece can be entered.
const std::vector<CaravanDirection>& getEntries(int gid);
// The player's choices on a piece; empty when there is only one way.
std::vector<Indication> getIndicationList(int gid);

}  // namespace Road
