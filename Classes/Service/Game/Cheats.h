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
// Gives the player goods. `code` is the code of the goods in Goods.cpp, such as "GD" for gold dice.
void addGoods(std::string_view code, int amount);
void addDie();
void removeDie();
void addVideos(int amount);        // changes how many more videos the player can watch for dice today
void addFailedVideos(int amount);  // changes how often the ad network Adstir seems to have failed
void recoverShareIncentive();      // makes the reward for sharing a picture available again

// ---- The characters ----
void setLoveRate(CharaType chara, int rate);      // sets how much the character loves the player
void addLoveRate(CharaType chara, int amount);    // changes how much the character loves the player
void setTripLevel(CharaType chara, int level);    // sets the trip level, and resets the experience to 0
void addTripLevels(CharaType chara, int amount);  // raises or lowers the trip level

// ---- The login bonus ----
// Moves the player on by this many series of bonuses (`phases`) and by this many days. A series has one bonus a day.
void shiftLoginBonus(int phases, int days);
void makeLoginBonusDue();  // lets the player get the next bonus now

// ---- The board ----
void skipTutorial();                                        // marks the whole tutorial as finished
void setNextDestination();                                  // makes the town with the next id the destination
void putPartyAtGoal(const DestinationEntity& destination);  // moves the party to this town
void releaseAllGoalStories();                               // unlocks the stories of all towns

// ---- Rooms and shop ----
void buyAndExtendAllRooms();           // gives the player all rooms with their extensions, without a payment
void earnEventFurniture(int eventId);  // gives the player one of each room item that helps to win more event items
// For all gachas, resets the step, the number of draws of ten, and whether the player has made the daily draw.
void resetGachaCounts();

// ---- Events ----
void addRounds(int eventId, int amount);  // changes how many laps of the event's board count as done
void addFloors(int eventId, int amount);  // moves the party up or down in the event's dungeon
void unlockInvalidEventStories();         // unlocks the stories of event 10, which is marked as invalid

// ---- Resets. After the last two, nothing is saved until the game restarts ----
void resetMigration();  // forgets the id for a move to another device
void resetEventData();  // deletes the progress in all events
void resetAllData();    // deletes all data of the player, and the backup

}  // namespace Cheats
