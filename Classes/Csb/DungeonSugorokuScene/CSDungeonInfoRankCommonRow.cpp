#include "Csb/DungeonSugorokuScene/CSDungeonInfoRankCommonRow.h"
#include "Csb/DungeonSugorokuScene/CSDungeonRanking.h"

using namespace engine;

// The layout contains the panel of other events. A dungeon's panel replaces it, and is higher.
CSEventRanking* CSDungeonInfoRankCommonRow::initRankingUI(Node* drawn) {
    constexpr float extraHeight = 352;
    drawn->setVisible(false);
    setSize({size().width, size().height + extraHeight});
    auto* ranking = make<CSDungeonRanking>(getEventId());
    ranking->setPosition(drawn->position());
    addChild(ranking);
    return ranking;
}
