#pragma once
#include "DataModel/Board/DestinationEntity.h"
#include "DataModel/Party/CharaDTO.h"
#include <cstdint>

// What the developer's menu does to the player, past the rules of the game. Each changes and saves; an amount may be
// negative.
namespace Cheats {

// ---- What the player has ----
void setYen(std::int64_t yen);
void addGoods(const char* code, int amount);
void addDice(int way);  // one more or less, with the clock that this starts or stops
void addVideos(int amount);
void addFailedVideos(int amount);
void recoverShareIncentive();

// ---- The travellers ----
void setLoveRate(CharaType chara, int rate);
void addLoveRate(CharaType chara, int amount);
void setTripLevel(CharaType chara, int level);  // at its beginning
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
void earnEventFurniture(int eventId);  // one of each thing that has an effect in it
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
