#pragma once
#include "DataModel/Dungeon/DungeonPartyParameterDTO.h"
#include "Module/UI/BasePopup.h"

class CSPopupLevelUp : public BasePopup {
public:
    explicit CSPopupLevelUp(int eventId);  // for all levels since the last such popup
    CSPopupLevelUp(const DungeonPartyParameterDTO& before, const DungeonPartyParameterDTO& after);
    bool init() override;
    void show(std::function<void()> shown = {}) override;

    std::function<void()> onHidden;

private:
    DungeonPartyParameterDTO _before, _after;
};
