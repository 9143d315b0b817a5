#pragma once
#include "DataModel/Dungeon/DungeonPartyParameterDTO.h"
#include "Module/UI/BaseCsb.h"

// The label for the bonus that a character or clothes add to a dungeon party. It is hidden when there is no bonus.
class CSSpEffect : public BaseCsb {
public:
    explicit CSSpEffect(const DungeonBonusParameter& bonus, engine::Node* layoutNode = nullptr)
        : BaseCsb("ui_special.csb", layoutNode), _bonus(bonus) {}
    bool init() override;
    engine::Size getTextSize() const;  // returns the size of the longer text: the one for attack or for HP

    static std::string formatAttackBonus(double bonus);  // returns "a15%" for 0.15; the font shows "a" as a sign

private:
    DungeonBonusParameter _bonus;
};
