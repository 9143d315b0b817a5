#pragma once
#include "Csb/EventScene/CSEventInfoRankCommonRow.h"

struct BonusItemDTO;
struct DungeonPartyParameterDTO;

// The panel with the player's rank and score in a dungeon. It also shows the party's strength, and the possible rewards
// of the floor's boss.
class CSDungeonRanking : public CSEventRanking {
public:
    explicit CSDungeonRanking(int eventId) : CSEventRanking(eventId, "dungeon_eve_ranking.csb") {}

protected:
    void updateParameter() override;

private:
    void showParty();                                            // shows the party's level, experience and strength
    void showExperience(const DungeonPartyParameterDTO& party);  // shows how near the party is to the next level
    void showStrength(const DungeonPartyParameterDTO& party);    // shows the party's attack and HP
    void showMissingExp(int exp);  // shows how much experience the party lacks for the next level
    // Shows the party's attack or HP, and its bonus.
    void showStat(const char* row, std::int64_t base, std::int64_t bonus, const std::string& color);
    void showRewards();  // shows what the player may receive for beating the floor's boss
    void showReward(const std::string& cellNumber, const BonusItemDTO& reward);
};
