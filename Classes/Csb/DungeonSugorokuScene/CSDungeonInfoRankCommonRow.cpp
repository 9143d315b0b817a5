#include "Csb/DungeonSugorokuScene/CSDungeonInfoRankCommonRow.h"
#include "Csb/DungeonSugorokuScene/CSDungeonRanking.h"

using namespace engine;

// The plate is higher than that of other events, and so is the row.
CSEventRanking* CSDungeonInfoRankCommonRow::initRankingUI(Node* place) {
    constexpr float higher = 290;
    place->setVisible(false);
    setSize({size().width, size().height + higher});
    auto* ranking = make<CSDungeonRanking>(getEventId());
    ranking->setPosition(place->position());
    addChild(ranking);
    return ranking;
}
