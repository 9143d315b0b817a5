#pragma once
#include "Element/Sugoroku/EventSugorokuMap.h"

// A floor of a dungeon. Here the party may also turn back, and before its first walk the player chooses a direction.
class DungeonSugorokuMap : public EventSugorokuMap {
public:
    explicit DungeonSugorokuMap(int eventId);
    std::vector<CaravanArrowInfo> getArrows() const override { return SugorokuMap::getArrows(); }

protected:
    void setStartPos() override;
    std::optional<int> getTotalSteps() const override;
};
