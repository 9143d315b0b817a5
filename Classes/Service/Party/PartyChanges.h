#pragma once
#include "DataModel/Party/CharaType.h"

// Changes to the party of the current board. Event boards and the main board have separate parties. The next save
// stores the changes.
namespace PartyChanges {

// `position`: in the party's order. `travels`: otherwise the character rests.
void place(CharaType chara, int position, bool travels);
void dress(CharaType chara, int clothesId);

}  // namespace PartyChanges
