#pragma once
#include "DataModel/Board/DestinationEntity.h"
#include "DataModel/Party/CharaType.h"
#include <cstdint>
#include <string_view>

// For the debug menu: changes the player's data against the rules, and saves it. An `amount` may be negative.
namespace Cheats {

// ---- What the player has ----
void setYen(std::int64_t yen);
// `code`: as in Goods.cpp, such as "GD" for gold dice.
void addGoods(std::string_view code, int amount);
void addDie();
void removeDie();
void addVideos(int amount);        // how many more videos can bring dice today
void addFailedVideos(int amount);  // of the ad network Adstir
void recoverShareIncentive();

// ---- The characters ----
void setLoveRate(CharaType chara, int rate);
void addLoveRate(CharaType chara, int amount);
void setTripLevel(CharaType chara, int level);  // also sets the experience to 0
void addTripLevels(CharaType chara, int amount);

// ---- The login bonus ----
// `phases`: series of bonuses, with one bonus a day.
void shiftLoginBonus(int phases, int days);
void makeLoginBonusDue();

// ---- The board ----
void skipTutorial();
void setNextDestination();  // the town with the next id
void putPartyAtGoal(const DestinationEntity& destination);
void releaseAllGoalStories();

// ---- Rooms and shop ----
void buyAndExtendAllRooms();
void earnEventFurniture(int eventId);  // each room item that brings more event items
// In all gachas: step-up gachas begin again with their first draw, the draws of ten are counted from 0, and the daily
// draw is possible once more today.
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
