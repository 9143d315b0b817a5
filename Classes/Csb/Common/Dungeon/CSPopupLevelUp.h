#pragma once
#include "DataModel/Dungeon/DungeonPartyParameterDTO.h"
#include "Module/UI/BasePopup.h"

// Tells that the party of a dungeon has grown: its level, attack and health, before and after.
class CSPopupLevelUp : public BasePopup {
public:
    explicit CSPopupLevelUp(int eventId);  // by the last items that the player has seen counted
    CSPopupLevelUp(const DungeonPartyParameterDTO& before, const DungeonPartyParameterDTO& after);
    bool init() override;
    void show(std::function<void()> shown = {}) override;

    std::function<void()> onHidden;

private:
    DungeonPartyParameterDTO _before, _after;
};
