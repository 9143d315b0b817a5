#pragma once
#include "Element/Sugoroku/EventSugorokuMap.h"

// The board of a dungeon's floor. Unlike on other event boards, the party can turn back, and the player chooses a
// direction before the first walk.
class DungeonSugorokuMap : public EventSugorokuMap {
public:
    explicit DungeonSugorokuMap(int eventId);
    std::vector<CaravanArrowInfo> getArrows() const override { return SugorokuMap::getArrows(); }

protected:
    void setStartPos() override;
    std::optional<int> getTotalSteps() const override;
};
