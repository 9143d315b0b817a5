#pragma once
#include "Csb/EventScene/CSEventInfoRankCommonRow.h"

// The first row of a dungeon's page, with the player's rank and the party's strength (CSDungeonRanking).
class CSDungeonInfoRankCommonRow : public CSEventInfoRankCommonRow {
public:
    using CSEventInfoRankCommonRow::CSEventInfoRankCommonRow;

protected:
    CSEventRanking* initRankingUI(engine::Node* usualPanel) override;
};
