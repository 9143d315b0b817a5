#pragma once
#include "DataModel/Dungeon/DungeonPartyParameterDTO.h"
#include "Module/UI/BaseCsb.h"

// The label for the bonus that a character or clothes add to a dungeon party. It is hidden when there is no bonus.
class CSSpEffect : public BaseCsb {
public:
    explicit CSSpEffect(const DungeonBonusParameter& bonus, engine::Node* layoutNode = nullptr)
        : BaseCsb("ui_special.csb", layoutNode), _bonus(bonus) {}
    bool init() override;
    engine::Size getTextSize() const;  // returns the size of the text for attack or for HP, whichever is wider

    // Returns a text such as "a15%" for 0.15. The font draws "a" as the sign for attack.
    static std::string formatAttackBonus(double bonus);

private:
    DungeonBonusParameter _bonus;
};
