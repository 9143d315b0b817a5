#pragma once
#include "Csb/EventScene/CSEventInfoRankCommonRow.h"

struct BonusItemDTO;
struct DungeonPartyParameterDTO;

// The player's rank and score in a dungeon, the party's strength, and the possible rewards of the floor's boss.
class CSDungeonRanking : public CSEventRanking {
public:
    explicit CSDungeonRanking(int eventId) : CSEventRanking(eventId, "dungeon_eve_ranking.csb") {}

protected:
    void updateParameter() override;

private:
    void showParty();
    void showExperience(const DungeonPartyParameterDTO& party);
    void showStrength(const DungeonPartyParameterDTO& party);
    void showMissingExp(int exp);
    void showStat(const char* row, std::int64_t base, std::int64_t bonus, const std::string& color);
    void showRewards();
    void showReward(const std::string& cellNumber, const BonusItemDTO& reward);
};
