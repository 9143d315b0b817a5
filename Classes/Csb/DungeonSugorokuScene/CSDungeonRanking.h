#pragma once
#include "Csb/EventScene/CSEventInfoRankCommonRow.h"

// The player's plate in a dungeon. Besides the ranking it shows the party's strength and the possible rewards of the
// floor's boss.
class CSDungeonRanking : public CSEventRanking {
public:
    explicit CSDungeonRanking(int eventId) : CSEventRanking(eventId, "dungeon_eve_ranking.csb") {}

protected:
    void updateParameter() override;

private:
    void showParty();
    void showLackingExp(int exp);
    void showRewards();

    int _expDigits = 1;
};
