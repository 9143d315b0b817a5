#pragma once
#include "DataModel/Party/CharaType.h"

// Changes to the party that is in play: on an event's board that is the event's own party. The next save stores them.
namespace PartyChanges {

// `place` is the character's position in the caravan, and `isActive` whether it travels at all.
void place(CharaType chara, int place, bool isActive);
void dress(CharaType chara, int clothesId);

}  // namespace PartyChanges
