#pragma once
#include "Csb/EventScene/CSEventInfoRankCommonRow.h"

// The first row of a dungeon's page. It has a CSDungeonRanking as its panel.
class CSDungeonInfoRankCommonRow : public CSEventInfoRankCommonRow {
public:
    using CSEventInfoRankCommonRow::CSEventInfoRankCommonRow;

protected:
    CSEventRanking* initRankingUI(engine::Node* drawn) override;
};
