#include "Csb/DungeonSugorokuScene/CSDungeonRanking.h"
#include "Csb/Common/Room/CSMakeOverItem.h"
#include "DataModel/Dungeon/DungeonParamEntity.h"
#include "GameManager.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Shop/Goods.h"
#include "Utils/MathUtil.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Text.h"
#include <cmath>

using namespace engine;

void CSDungeonRanking::updateParameter() {
    CSEventRanking::updateParameter();
    showParty();
    showRewards();
}

void CSDungeonRanking::showParty() {
    const DungeonParamEntity& colors = game()->getDungeonParam();
    int items = events()->getProgress(getEventId()).item_count;
    DungeonPartyParameterDTO party = dungeon()->getPartyParameter(getEventId(), items);
    auto write = [this](const char* text, const std::string& words) { need<Text>(getCsb(), text)->setText(words); };
    write("dungeon_eve_list_02/Text_01", std::to_string(party.level));
    showLackingExp(party.totalExpToNextLevel - party.anotherExpToNextLevel);
    need<LoadingBar>(getCsb(), "dungeon_eve_list_02/Bar")
        ->setPercent(static_cast<float>(dungeon()->getExpPercent(getEventId())));

    auto raised = [](std::int64_t base, std::int64_t more) {
        return std::to_string(base) + "(+" + std::to_string(more) + ")";
    };
    auto attack = static_cast<std::int64_t>(static_cast<double>(party.atkBase) * party.atkBonusPer);
    write("dungeon_LEVEL_text_03_1/Text_01", raised(party.atkBase, attack));
    write("dungeon_LEVEL_text_03_2/Text_01", raised(party.maxHpBase, party.hpBonus));
    for (auto& [row, color] :
         {std::pair{"dungeon_LEVEL_text_03_1", colors.atk_color}, {"dungeon_LEVEL_text_03_2", colors.hp_color}})
        for (const char* text : {"/Text_01", "/Text_ATK_HP"})
            need<Text>(getCsb(), row + std::string(text))->setTextColor(PWUtils::StringUtil::getColorFromString(color));
    write("dungeon_eve_list_01_2/Text_01",
          "A+" + std::to_string(std::lround(party.atkBonusPer * 100)) + "%  H+" + std::to_string(party.hpBonus));
}

// Shows the experience that the next level takes, and moves the unit behind its last digit. After the last level there
// is none.
void CSDungeonRanking::showLackingExp(int exp) {
    for (const char* text : {"label_2", "Text_03", "Text_04"})
        need(getCsb(), std::string("dungeon_eve_list_02/") + text)->setVisible(exp > 0);
    constexpr float digitWidth = 18;
    need<Text>(getCsb(), "dungeon_eve_list_02/Text_03")->setText(std::to_string(exp));
    Node* unit = need(getCsb(), "dungeon_eve_list_02/Text_04");
    int digits = std::max<int>(PWUtils::MathUtil::getDigit(exp), 1);
    unit->setX(unit->position().x + digitWidth * static_cast<float>(digits - std::exchange(_expDigits, digits)));
}

void CSDungeonRanking::showRewards() {
    need<Text>(getCsb(), "dungeon_LEVEL_text_03/Text_01")->setText(dungeon()->getCurrAreaName(getEventId()));
    constexpr std::size_t most = 6;
    auto rewards = dungeon()->getCurrBossRewardCandidateList(getEventId());
    need(getCsb(), "dungeon_LEVEL_text_03/label_4")->setVisible(!rewards.empty());  // no boss waits in a bonus area
    for (std::size_t i = 0; i < std::min(rewards.size(), most); ++i) {
        const BonusItemDTO& reward = rewards[i];
        const std::string number = std::to_string(i + 1);
        auto* cell = make<CSMakeOverItem>();
        cell->initUIByType(reward.item_type, reward.param, reward, reward.clothes);
        cell->setTouchEnabled(false);
        need(getCsb(), "dungeon_LEVEL_text_03/room_furniture_" + number)->addChild(cell);
        if (reward.isThing()) continue;
        cell->hideAmount();
        need<Text>(getCsb(), "dungeon_LEVEL_text_03/amount_" + number)
            ->setText(std::to_string(reward.param) + Goods::of(reward.item_type).unit);
    }
}
