#pragma once
#include "Csb/EventScene/CSEventInfoRankCommonRow.h"

// The row of a dungeon's page that holds the player's ranking plate, a CSDungeonRanking.
class CSDungeonInfoRankCommonRow : public CSEventInfoRankCommonRow {
public:
    using CSEventInfoRankCommonRow::CSEventInfoRankCommonRow;

protected:
    CSEventRanking* initRankingUI(engine::Node* place) override;
};
