#pragma once
#include "DataModel/Dungeon/DungeonPartyParameterDTO.h"
#include "Module/UI/BaseCsb.h"

// What somebody or some clothes add to the strength of a dungeon's party. Nothing shows when that is nothing.
class CSSpEffect : public BaseCsb {
public:
    explicit CSSpEffect(const DungeonBonusParameter& bonus, engine::Node* drawn = nullptr)
        : BaseCsb("ui_special.csb", drawn), _bonus(bonus) {}
    bool init() override;
    engine::Size getTextSize() const;  // of the longer text

    static std::string attackText(double bonus);  // 0.15 is "a15%"

private:
    DungeonBonusParameter _bonus;
};
