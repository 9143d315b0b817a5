#include "Csb/EventScene/CSPopupEventRankingItem.h"
#include "GameManager.h"
#include "Service/Dungeon/DungeonService.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"
#include <map>

using namespace engine;

using PWUtils::StringUtil::commaFormat;

static bool isDungeon(int eventId) { return events()->kindOf(eventId).hasFloors; }

CSPopupEventRankingItem::CSPopupEventRankingItem(int eventId, EventService::RankingList place)
    : BaseCsb(isDungeon(eventId) ? "dungeon_eve_ranking_list2.csb" : "eve_list_6.csb"), _eventId(eventId),
      _place(std::move(place)) {}

bool CSPopupEventRankingItem::init() {
    BaseCsb::init();
    need(getCsb(), "own")->setVisible(events()->ranking.isOwn(_eventId, _place));
    showRank();
    need<Text>(getCsb(), "Text_01")->setText(_place.name);
    need<Text>(getCsb(), "node_eve_rank_item/Text_01")->setText(commaFormat(_place.score));
    if (isDungeon(_eventId))
        need<Text>(getCsb(), "Text_02")
            ->setText(std::to_string(dungeon()->getPartyParameter(_eventId, _place.score).level));
    return true;
}

void CSPopupEventRankingItem::showRank() {
    static const std::map<int, Color> medals{{1, {255, 252, 0}}, {2, {184, 255, 242}}, {3, {255, 207, 207}}};
    const int rank = _place.rank;
    auto* text = need<Text>(getCsb(), "node_eve_rank/Text_01");
    text->setText(commaFormat(rank));
    text->setFontSize(rank <= 99 ? 50 : rank <= 99'999 ? 37 : rank <= 999'999 ? 32 : 26);
    if (auto medal = medals.find(rank); medal != medals.end()) text->setTextColor(medal->second);
}
