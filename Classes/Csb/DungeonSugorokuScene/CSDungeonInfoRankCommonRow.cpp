#include "Csb/DungeonSugorokuScene/CSDungeonInfoRankCommonRow.h"
#include "Csb/DungeonSugorokuScene/CSDungeonRanking.h"

using namespace engine;

// The dungeon's panel also shows the party, and so needs a higher row.
CSEventRanking* CSDungeonInfoRankCommonRow::initRankingUI(Node* usualPanel) {
    constexpr float extraHeight = 352;
    usualPanel->setVisible(false);
    setSize({size().width, size().height + extraHeight});
    auto* ranking = make<CSDungeonRanking>(getEventId());
    ranking->setPosition(usualPanel->position());
    addChild(ranking);
    return ranking;
}
