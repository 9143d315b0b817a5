#include "Csb/EventScene/CSEventInfoRankRewardRow.h"
#include "Csb/EventScene/EventRewardIcon.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Service/Game/DataUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

static std::string formatRanks(int first, int last) {
    std::string ranks = std::to_string(first) + "位";
    if (last > first) ranks += "～" + std::to_string(last) + "位";
    return ranks;
}

// A row in the list of an event's prizes: shows a prize, and the ranks for which players get it after the event.
bool CSEventInfoRankRewardRow::init() {
    BaseCsb::init();
    const BonusItemDTO prize = ZutaUtils::DataUtil::getBonusItem(_reward);
    auto* icon = addPart<EventRewardIcon>(this, need(getCsb(), "node_room_furniture"));
    icon->setReward(prize);
    const bool isDollTicket = _reward.item_type == GoodsCode::dollTicket;
    if (isDollTicket) icon->setItemImage(events()->getEventInfo(_reward.event_id).exchange_ticket_image);
    auto* prizeName = need<Text>(getCsb(), "Text_02");
    auto* ranks = need<Text>(getCsb(), "Text_04");
    prizeName->setText(prize.displayName);
    ranks->setText(formatRanks(_reward.start, _reward.end));
    return true;
}
