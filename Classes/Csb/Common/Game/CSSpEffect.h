#pragma once
#include "DataModel/Dungeon/DungeonPartyParameterDTO.h"
#include "Module/UI/BaseCsb.h"

// The bonus that a character or clothes add to a dungeon party. Hidden if there is none.
class CSSpEffect : public BaseCsb {
public:
    explicit CSSpEffect(const DungeonBonusParameter& bonus, engine::Node* layoutNode = nullptr)
        : BaseCsb("ui_special.csb", layoutNode), _bonus(bonus) {}
    bool init() override;
    engine::Size getTextSize() const;  // of attack or HP, whichever is wider

    // For a bonus of 0.15, "a15%": the font draws "a" as the sign for attack.
    static std::string formatAttackBonus(double bonus);

private:
    DungeonBonusParameter _bonus;
};
