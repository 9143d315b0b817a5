#pragma once
#include "DataModel/Board/DestinationEntity.h"
#include "DataModel/Party/CharaType.h"
#include <cstdint>
#include <string_view>

// Changes of the player's data for the debug menu, which bypass the game's rules. Each function also saves. An `amount`
// may be negative.
namespace Cheats {

// ---- What the player has ----
void setYen(std::int64_t yen);
void addGoods(std::string_view code, int amount);
void addDice(int amount);  // adds one die if `amount` is positive, else removes one
void addVideos(int amount);
void addFailedVideos(int amount);
void recoverShareIncentive();

// ---- The characters ----
void setLoveRate(CharaType chara, int rate);
void addLoveRate(CharaType chara, int amount);
void setTripLevel(CharaType chara, int level);  // also resets the experience to 0
void addTripLevels(CharaType chara, int amount);

// ---- The login bonus ----
void shiftLoginBonus(int phases, int days);
void makeLoginBonusDue();

// ---- The board ----
void skipTutorial();
void setNextDestination();
void putPartyAtGoal(const DestinationEntity& destination);
void releaseAllGoalStories();

// ---- Rooms and shop ----
void buyAndExtendAllRooms();
void earnEventFurniture(int eventId);  // gives one of each item that raises the earnings in the event
void resetGachaCounts();

// ---- Events ----
void addRounds(int eventId, int amount);
void addFloors(int eventId, int amount);
void seeInvalidEventStories();

// ---- Resets. After the last two, nothing is saved until the game restarts ----
void resetMigration();
void resetEventData();
void resetAllData();

}  // namespace Cheats
