#pragma once
#include "Csb/Common/Party/BaseChara.h"

// The small figure of a floor's boss on its square. Beside it stands the character that it holds captive, if any.
class DungeonBossChara : public BaseChara {
public:
    explicit DungeonBossChara(int eventId);
    bool init() override;  // false when the floor has no boss

private:
    void addRescueChara();

    int _eventId;
};
