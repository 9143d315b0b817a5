#include "Service/Shop/ItemUtil.h"
#include "DataModel/Event/EventWordParamEntity.h"
#include "DataModel/Party/CharaEntity.h"
#include "DataModel/Rows.h"
#include "Service/Shop/Goods.h"

namespace ZutaUtils {

std::string ItemUtil::getItemName(std::string_view code) {
    const bool isDollTicket = code == GoodsCode::dollTicket || code == GoodsCode::compensatedDollTicket;
    return isDollTicket ? rowOrBlank<EventWordParamEntity>(1).event_exchange_ticket_text : Goods::of(code).name;
}

std::string ItemUtil::getItemUnit(std::string_view code) { return Goods::of(code).unit; }
std::string ItemUtil::getItemImagePath(std::string_view code) { return Goods::of(code).image; }
std::string ItemUtil::getLoginItemImagePath(std::string_view code) { return Goods::of(code).loginImage; }

// Such as "ソファ1個" (one sofa).
static std::string describeReward(const BonusItemDTO& reward) {
    const Goods& goods = Goods::of(reward.item_type);
    if (reward.item_type == GoodsCode::clothes) {
        const std::string wearer = rowOrBlank<CharaEntity>(reward.clothes.chara_id).name;
        return wearer + " " + reward.displayName + "衣装1" + goods.unit;
    }
    const bool isRoomItem = goods.roomItem.has_value();
    if (isRoomItem) return reward.displayName + "1" + goods.unit;
    const std::string kindName = goods.name;
    const int count = reward.param;
    return kindName.empty() ? "" : kindName + std::to_string(count) + goods.unit;
}

std::string ItemUtil::getBonusText(const BonusItemDTO& reward, bool plus) {
    const std::string sign = plus ? "+" : "";
    return sign + describeReward(reward);
}

}  // namespace ZutaUtils
