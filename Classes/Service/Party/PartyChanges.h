#pragma once
#include "DataModel/Party/CharaType.h"

// Changes the party in play, which on an event's board is the event's own party. The next save stores the changes.
namespace PartyChanges {

void place(CharaType chara, int place, bool isActive);
void dress(CharaType chara, int clothesId);

}  // namespace PartyChanges
