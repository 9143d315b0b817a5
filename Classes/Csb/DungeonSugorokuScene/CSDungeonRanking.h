#pragma once
#include "Csb/EventScene/CSEventInfoRankCommonRow.h"

// The player's plate in a dungeon: besides the ranking it tells how strong the party is, and what the boss of the floor
// may leave behind.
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
