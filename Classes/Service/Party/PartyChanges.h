#pragma once
#include "DataModel/Party/CharaDTO.h"

// Changes the party that plays: on an event's board that is another one. The next save stores them.
namespace PartyChanges {

void place(CharaType chara, int place, bool isActive);
void dress(CharaType chara, int clothesId);

}  // namespace PartyChanges
