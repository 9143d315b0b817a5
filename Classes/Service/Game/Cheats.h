#pragma once
#include "DataModel/Board/DestinationEntity.h"
#include "DataModel/Party/CharaType.h"
#include <cstdint>
#include <string_view>

// The changes that the debug menu makes to the player's data, bypassing the game's rules. Each function also saves; an
// amount may be negative.
namespace Cheats {

// ---- What the player has ----
void setYen(std::int64_t yen);
void addGoods(std::string_view code, int amount);
void addDice(int way);  // one more or less; starts or stops the recovery clock
void addVideos(int amount);
void addFailedVideos(int amount);
void recoverShareIncentive();

// ---- The travellers ----
void setLoveRate(CharaType chara, int rate);
void addLoveRate(CharaType chara, int amount);
void setTripLevel(CharaType chara, int level);  // with no experience towards the next
void addTripLevels(CharaType chara, int amount);

// ---- The login bonus ----
void shiftLoginBonus(int phases, int days);
void makeLoginBonusDue();

// ---- The board ----
void skipTutorial();
void takeNextDestination();
void putPartyAtGoal(const DestinationEntity& destination);
void releaseAllGoalStories();

// ---- Rooms and shop ----
void buyAndExtendAllRooms();
void earnEventFurniture(int eventId);  // one of each item that gives a bonus in the event
void resetGachaCounts();

// ---- Events ----
void addRounds(int eventId, int amount);
void addFloors(int eventId, int amount);
void seeInvalidEventStories();

// ---- Resets. After the last two nothing is saved any more: the game has to start over ----
void resetMigration();
void resetEventData();
void resetAllData();

}  // namespace Cheats
