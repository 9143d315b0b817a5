#include "Csb/DungeonSugorokuScene/CSDungeonInfoRankCommonRow.h"
#include "Csb/DungeonSugorokuScene/CSDungeonRanking.h"

using namespace engine;

// The layout contains the panel that other events have. Hides it, and adds the dungeon's panel, which is higher.
CSEventRanking* CSDungeonInfoRankCommonRow::initRankingUI(Node* drawn) {
    constexpr float extraHeight = 352;
    drawn->setVisible(false);
    setSize({size().width, size().height + extraHeight});
    auto* ranking = make<CSDungeonRanking>(getEventId());
    ranking->setPosition(drawn->position());
    addChild(ranking);
    return ranking;
}
