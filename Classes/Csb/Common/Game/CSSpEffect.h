#pragma once
#include "DataModel/Dungeon/DungeonPartyParameterDTO.h"
#include "Module/UI/BaseCsb.h"

// The label for the bonus that a character or clothes add to a dungeon party. It is hidden when there is no bonus.
class CSSpEffect : public BaseCsb {
public:
    explicit CSSpEffect(const DungeonBonusParameter& bonus, engine::Node* drawn = nullptr)
        : BaseCsb("ui_special.csb", drawn), _bonus(bonus) {}
    bool init() override;
    engine::Size getTextSize() const;  // of the longer text

    static std::string attackText(double bonus);  // 0.15 is "a15%"; the label's font draws the "a" as a sign

private:
    DungeonBonusParameter _bonus;
};
