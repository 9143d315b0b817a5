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
// `code` is the code of the goods in Goods.cpp, such as "GD" for gold dice.
void addGoods(std::string_view code, int amount);
void addDie();
void removeDie();
void addVideos(int amount);        // that the player can still watch for dice today
void addFailedVideos(int amount);  // of the ad network Adstir
void recoverShareIncentive();      // makes the reward for sharing a picture available again

// ---- The characters ----
void setLoveRate(CharaType chara, int rate);
void addLoveRate(CharaType chara, int amount);
void setTripLevel(CharaType chara, int level);  // also resets the experience to 0
void addTripLevels(CharaType chara, int amount);

// ---- The login bonus ----
// Moves the player on by this many series of bonuses (`phases`) and by this many days. A series has one bonus a day.
void shiftLoginBonus(int phases, int days);
void makeLoginBonusDue();

// ---- The board ----
void skipTutorial();
void setNextDestination();                                  // the town with the next id
void putPartyAtGoal(const DestinationEntity& destination);  // moves the party to this town
void releaseAllGoalStories();                               // unlocks the stories of all towns

// ---- Rooms and shop ----
void buyAndExtendAllRooms();           // without a payment
void earnEventFurniture(int eventId);  // one of each room item that helps to win more event items
// The step, the number of draws of ten, and whether the player has made the daily draw.
void resetGachaCounts();

// ---- Events ----
void addRounds(int eventId, int amount);  // laps of the event's board
void addFloors(int eventId, int amount);  // in the event's dungeon
void unlockInvalidEventStories();         // of event 10, which is marked as invalid

// ---- Resets. After the last two, nothing is saved until the game restarts ----
void resetMigration();  // the id for a move to another device
void resetEventData();
void resetAllData();  // also the backup

}  // namespace Cheats
