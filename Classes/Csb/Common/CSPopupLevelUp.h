#pragma once
#include "DataModel/DungeonPartyParameterDTO.h"
#include "Module/UI/BasePopup.h"

// Tells that the party of a dungeon has grown: its level, attack and health, before and after.
class CSPopupLevelUp : public BasePopup {
public:
    explicit CSPopupLevelUp(int eventId);  // by the last items that the player has seen counted
    CSPopupLevelUp(const DungeonPartyParameterDTO& before, const DungeonPartyParameterDTO& after);
    bool init() override;
    void show(std::function<void()> shown = {}) override;

    std::function<void()> onHidden;

protected:
    void addBtnEvent() override;

private:
    void fillRow(const char* row, const char* caption, const std::string& color, std::int64_t before,
                 std::int64_t after);

    DungeonPartyParameterDTO _before, _after;
};
