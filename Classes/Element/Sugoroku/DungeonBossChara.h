#pragma once
#include "Csb/Common/Party/BaseChara.h"

// The small figure of a floor's boss on the board. Beside the boss stands the character whom it holds captive, if there
// is one.
class DungeonBossChara : public BaseChara {
public:
    explicit DungeonBossChara(int eventId);
    bool init() override;  // returns false when the floor has no boss

private:
    void addCaptive();  // adds the character whom the boss holds captive, if there is one

    int _eventId;
};
