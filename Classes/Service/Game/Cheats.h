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
void addDice(int amount);          // adds one die if `amount` is positive, else removes one
void addVideos(int amount);        // changes how many more videos the player can watch for dice today
void addFailedVideos(int amount);  // changes how often the ad network Adstir seems to have failed
void recoverShareIncentive();      // sharing a picture brings a reward again

// ---- The characters ----
void setLoveRate(CharaType chara, int rate);
void addLoveRate(CharaType chara, int amount);
void setTripLevel(CharaType chara, int level);  // also resets the experience to 0
void addTripLevels(CharaType chara, int amount);

// ---- The login bonus ----
void shiftLoginBonus(int phases, int days);  // changes to another series of bonuses, and to another day in it
void makeLoginBonusDue();                    // the player can get the next bonus now

// ---- The board ----
void skipTutorial();
void setNextDestination();  // makes the town with the next id the destination
void putPartyAtGoal(const DestinationEntity& destination);
void releaseAllGoalStories();  // unlocks the stories of all towns

// ---- Rooms and shop ----
void buyAndExtendAllRooms();
void earnEventFurniture(int eventId);  // gives the player one of each item that brings more event items
void resetGachaCounts();               // makes the game forget all draws from gachas

// ---- Events ----
void addRounds(int eventId, int amount);
void addFloors(int eventId, int amount);
void unlockInvalidEventStories();

// ---- Resets. After the last two, nothing is saved until the game restarts ----
void resetMigration();
void resetEventData();
void resetAllData();

}  // namespace Cheats
