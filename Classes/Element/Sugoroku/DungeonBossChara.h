#pragma once
#include "Csb/Common/Party/BaseChara.h"

// The boss of a dungeon's floor, small, as it waits on its square. Beside it waits whoever it keeps locked up.
class DungeonBossChara : public BaseChara {
public:
    explicit DungeonBossChara(int eventId);
    bool init() override;  // false: the floor has none

private:
    void addRescueChara();

    int _eventId;
};
