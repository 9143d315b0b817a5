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
    const int experience = events()->getProgress(getEventId()).item_count;  // each event item makes the party stronger
    const DungeonPartyParameterDTO party = dungeon()->getPartyParameter(getEventId(), experience);
    auto* level = need<Text>(getCsb(), "dungeon_eve_list_02/Text_01");
    level->setText(std::to_string(party.level));
    showExperience(party);
    showStrength(party);
}

void CSDungeonRanking::showStrength(const DungeonPartyParameterDTO& party) {
    const DungeonParamEntity& colors = game()->getDungeonParam();
    const auto attackBonus = static_cast<std::int64_t>(static_cast<double>(party.atkBase) * party.atkBonusPer);
    showStat("dungeon_LEVEL_text_03_1", party.atkBase, attackBonus, colors.atk_color);
    showStat("dungeon_LEVEL_text_03_2", party.maxHpBase, party.hpBonus, colors.hp_color);
    const std::string attackPercent = std::to_string(std::lround(party.atkBonusPer * 100));
    auto* bonuses = need<Text>(getCsb(), "dungeon_eve_list_01_2/Text_01");
    // For example "A+20%  H+50": the attack grows by a percentage, and the HP by a number of points.
    bonuses->setText("A+" + attackPercent + "%  H+" + std::to_string(party.hpBonus));
}

void CSDungeonRanking::showStat(const char* row, std::int64_t base, std::int64_t bonus, const std::string& color) {
    auto* label = need<Text>(need(getCsb(), row), "Text_ATK_HP");
    auto* value = need<Text>(need(getCsb(), row), "Text_01");
    value->setText(std::to_string(base) + "(+" + std::to_string(bonus) + ")");
    for (Text* text : {label, value}) text->setTextColor(PWUtils::StringUtil::getColorFromString(color));
}

void CSDungeonRanking::showExperience(const DungeonPartyParameterDTO& party) {
    const int earnedExp = party.anotherExpToNextLevel;  // despite its name, earned since the last level
    const int missingExp = party.totalExpToNextLevel - earnedExp;
    showMissingExp(missingExp);
    auto* expBar = need<LoadingBar>(getCsb(), "dungeon_eve_list_02/Bar");
    expBar->setPercent(static_cast<float>(dungeon()->getExpPercent(getEventId())));
}

// Says how many event items the party still needs for its next level. At the highest level, `exp` is 0, and the player
// sees nothing here.
void CSDungeonRanking::showMissingExp(int exp) {
    constexpr float digitWidth = 18;
    Node* row = need(getCsb(), "dungeon_eve_list_02");
    Node* label = need(row, "label_2");
    auto* number = need<Text>(row, "Text_03");
    Node* unit = need(row, "Text_04");
    for (Node* part : std::initializer_list<Node*>{label, number, unit}) part->setVisible(exp > 0);
    number->setText(std::to_string(exp));

    // The layout has room for one digit before the unit, so a longer number moves the unit to the right. It has not
    // moved before, as this function is called only once.
    const int addedDigits = PWUtils::MathUtil::getDigit(exp) - 1;
    unit->setX(unit->position().x + digitWidth * static_cast<float>(addedDigits));
}

void CSDungeonRanking::showRewards() {
    constexpr std::size_t maxRewards = 6;
    auto* floorName = need<Text>(getCsb(), "dungeon_LEVEL_text_03/Text_01");
    floorName->setText(dungeon()->getCurrAreaName(getEventId()));
    const auto rewards = dungeon()->getCurrBossRewardCandidateList(getEventId());
    const bool hasBoss = !rewards.empty();  // a bonus floor has no boss, and so no rewards
    Node* rewardsHeading = need(getCsb(), "dungeon_LEVEL_text_03/label_4");
    rewardsHeading->setVisible(hasBoss);
    for (std::size_t i = 0; i < std::min(rewards.size(), maxRewards); ++i)
        showReward(std::to_string(i + 1), rewards[i]);
}

// One of the things that the player may win by beating the floor's boss.
void CSDungeonRanking::showReward(const std::string& cellNumber, const BonusItemDTO& reward) {
    auto* cell = make<CSMakeOverItem>();
    cell->setReward(reward);
    cell->setTouchEnabled(false);
    need(getCsb(), "dungeon_LEVEL_text_03/room_furniture_" + cellNumber)->addChild(cell);
    if (reward.isRoomItemOrClothes()) return;  // has no amount, as the player receives only one
    cell->hideCountAndMoney();                 // the amount stands below the cell
    need<Text>(getCsb(), "dungeon_LEVEL_text_03/amount_" + cellNumber)
        ->setText(std::to_string(reward.param) + Goods::of(reward.item_type).unit);
}
