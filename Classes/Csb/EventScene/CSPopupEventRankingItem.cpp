#include "Csb/EventScene/CSPopupEventRankingItem.h"
#include "GameManager.h"
#include "Service/Dungeon/DungeonService.h"
#include "Utils/StringUtil.h"
#include "engine/ui/Text.h"
#include <map>

using namespace engine;

using PWUtils::StringUtil::commaFormat;

static bool isDungeon(int eventId) { return events()->kindOf(eventId).hasFloors; }

CSPopupEventRankingItem::CSPopupEventRankingItem(int eventId, EventService::RankingList entry)
    : BaseCsb(isDungeon(eventId) ? "dungeon_eve_ranking_list2.csb" : "eve_list_6.csb"), _eventId(eventId),
      _entry(std::move(entry)) {}

bool CSPopupEventRankingItem::init() {
    BaseCsb::init();
    need(getCsb(), "own")->setVisible(events()->ranking.isOwnEntry(_eventId, _entry));
    showRank();
    auto* playerName = need<Text>(getCsb(), "Text_01");
    auto* itemCount = need<Text>(getCsb(), "node_eve_rank_item/Text_01");
    playerName->setText(_entry.name);
    itemCount->setText(commaFormat(_entry.score));
    // This level comes from the score. The party's own level may be higher, as the items from earlier runs of the event
    // count for it, too.
    if (isDungeon(_eventId)) {
        auto* levelOfScore = need<Text>(getCsb(), "Text_02");
        levelOfScore->setText(std::to_string(dungeon()->getPartyParameter(_eventId, _entry.score).level));
    }
    return true;
}

static float fontSizeOf(int rank) {
    if (rank <= 99) return 50;
    if (rank <= 99'999) return 37;
    if (rank <= 999'999) return 32;
    return 26;
}

void CSPopupEventRankingItem::showRank() {
    static const std::map<int, Color> medalColors{{1, {255, 252, 0}}, {2, {184, 255, 242}}, {3, {255, 207, 207}}};
    const int rank = _entry.rank;
    auto* text = need<Text>(getCsb(), "node_eve_rank/Text_01");
    text->setText(commaFormat(rank));
    text->setFontSize(fontSizeOf(rank));
    if (medalColors.contains(rank)) text->setTextColor(medalColors.at(rank));
}
