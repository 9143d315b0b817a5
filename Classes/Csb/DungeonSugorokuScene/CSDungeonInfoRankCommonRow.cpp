#include "Csb/DungeonSugorokuScene/CSDungeonInfoRankCommonRow.h"
#include "Csb/DungeonSugorokuScene/CSDungeonRanking.h"

using namespace engine;

// A dungeon's plate is taller than that of other events, so the row grows too.
CSEventRanking* CSDungeonInfoRankCommonRow::initRankingUI(Node* place) {
    constexpr float higher = 352;
    place->setVisible(false);
    setSize({size().width, size().height + higher});
    auto* ranking = make<CSDungeonRanking>(getEventId());
    ranking->setPosition(place->position());
    addChild(ranking);
    return ranking;
}
