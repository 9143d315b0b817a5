#pragma once
#include "DataModel/Party/CharaType.h"

// Changes to the party of the current board. Event boards have a party of their own. The next save stores the changes.
namespace PartyChanges {

// Sets a character's position in the caravan, and whether it travels at all.
void place(CharaType chara, int place, bool isActive);
void dress(CharaType chara, int clothesId);  // changes the character's clothes

}  // namespace PartyChanges
