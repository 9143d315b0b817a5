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
void addVideos(int amount);        // more videos that the player can watch for dice today
void addFailedVideos(int amount);  // as if the ad network Adstir had failed so often
void recoverShareIncentive();      // sharing a picture brings a reward again

// ---- The characters ----
void setLoveRate(CharaType chara, int rate);
void addLoveRate(CharaType chara, int amount);
void setTripLevel(CharaType chara, int level);  // also resets the experience to 0
void addTripLevels(CharaType chara, int amount);

// ---- The login bonus ----
void shiftLoginBonus(int phases, int days);  // to another series of bonuses, and another day in it
void makeLoginBonusDue();                    // the player can get the next bonus now

// ---- The board ----
void skipTutorial();
void setNextDestination();  // the town with the next id
void putPartyAtGoal(const DestinationEntity& destination);
void releaseAllGoalStories();  // unlocks the stories of all towns

// ---- Rooms and shop ----
void buyAndExtendAllRooms();
void earnEventFurniture(int eventId);  // gives one of each item that raises the earnings in the event
void resetGachaCounts();               // as if the player had drawn from no gacha yet

// ---- Events ----
void addRounds(int eventId, int amount);
void addFloors(int eventId, int amount);
void seeInvalidEventStories();

// ---- Resets. After the last two, nothing is saved until the game restarts ----
void resetMigration();
void resetEventData();
void resetAllData();

}  // namespace Cheats
