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

// Describes a reward, such as "お金500円" or "ソファ1個". Returns "" for goods without a name.
static std::string describeReward(std::string_view code, int count, const std::string& name) {
    const Goods& goods = Goods::of(code);
    if (code == GoodsCode::clothes) {
        const int wearerId = count;  // for clothes, the caller gives this id instead of a count
        return rowOrBlank<CharaEntity>(wearerId).name + " " + name + "衣装1" + goods.unit;
    }
    const bool isRoomItem = goods.roomItem.has_value();
    if (isRoomItem) return name + "1" + goods.unit;
    const std::string kindName = goods.name;
    return kindName.empty() ? "" : kindName + std::to_string(count) + goods.unit;
}

// Describes a reward. With `plus`, the text begins with "+".
std::string ItemUtil::getBonusText(std::string_view code, int count, const std::string& name, bool plus) {
    const std::string sign = plus ? "+" : "";
    return sign + describeReward(code, count, name);
}

}  // namespace ZutaUtils
