#include "Csb/EventScene/CSEventInfoRankRewardRow.h"
#include "Csb/EventScene/EventRewardIcon.h"
#include "GameManager.h"
#include "Service/Event/EventService.h"
#include "Service/Game/DataUtil.h"
#include "engine/ui/Text.h"

using namespace engine;

// Shows a prize of the ranking, and which ranks receive it.
bool CSEventInfoRankRewardRow::init() {
    BaseCsb::init();
    const BonusItemDTO prize = ZutaUtils::DataUtil::getBonusItem(_reward);
    auto* icon = addPart<EventRewardIcon>(this, need(getCsb(), "node_room_furniture"));
    icon->initUIByType(_reward.item_type, _reward.param, prize, prize.clothes);
    if (_reward.item_type == GoodsCode::dollTicket) {
        icon->setItemImage(events()->getEventInfo(_reward.event_id).exchange_ticket_image);
        icon->setCount(_reward.param);
    }
    need<Text>(getCsb(), "Text_02")->setText(prize.displayName);
    std::string ranks = std::to_string(_reward.start) + "位";
    const bool isRange = _reward.end > _reward.start;
    if (isRange) ranks += "～" + std::to_string(_reward.end) + "位";
    need<Text>(getCsb(), "Text_04")->setText(ranks);
    return true;
}
