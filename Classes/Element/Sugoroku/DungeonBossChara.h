#pragma once
#include "Csb/Common/Party/BaseChara.h"

// The small figure of a floor's boss, waiting on its square beside the character that it holds captive.
class DungeonBossChara : public BaseChara {
public:
    explicit DungeonBossChara(int eventId);
    bool init() override;  // false when the floor has no boss

private:
    void addRescueChara();

    int _eventId;
};
