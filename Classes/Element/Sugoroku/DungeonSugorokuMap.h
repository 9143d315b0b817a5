#pragma once
#include "Element/Sugoroku/EventSugorokuMap.h"

// A floor of a dungeon. Here the party may turn back, and chooses its way before its first walk.
class DungeonSugorokuMap : public EventSugorokuMap {
public:
    explicit DungeonSugorokuMap(int eventId);
    std::vector<CaravanArrowInfo> getArrows() const override { return SugorokuMap::getArrows(); }

protected:
    void setStartPos() override;
    std::optional<int> getStepsOfTrip() const override;
};
