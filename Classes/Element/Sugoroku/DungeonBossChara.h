#pragma once
#include "Csb/Common/Party/BaseChara.h"

// The small figure of a floor's boss on the board. Beside some bosses stands a captive character, whom the party can
// free.
class DungeonBossChara : public BaseChara {
public:
    explicit DungeonBossChara(int eventId);
    bool init() override;  // returns false when the floor has no boss

private:
    void addCaptive();

    int _eventId;
};
