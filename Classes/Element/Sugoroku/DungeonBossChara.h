#pragma once
#include "Csb/Common/Party/BaseChara.h"

// The small figure of a floor's boss, sometimes with a captive whom the party can free.
class DungeonBossChara : public BaseChara {
public:
    explicit DungeonBossChara(int eventId);
    bool init() override;  // false: the floor has no boss

private:
    void addCaptive();

    int _eventId;
};
