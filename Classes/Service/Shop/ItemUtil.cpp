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

// Describes a reward, such as "お金500円" or "+ソファ1個". `name` is only needed for room items and clothes.
std::string ItemUtil::getBonusText(std::string_view code, int count, const std::string& name, bool plus) {
    const Goods& goods = Goods::of(code);
    const std::string kindName = goods.name;  // empty if each item has a name of its own
    const std::string sign = plus ? "+" : "";
    const bool isRoomItem = goods.roomItem.has_value();
    if (!kindName.empty()) return sign + kindName + std::to_string(count) + goods.unit;
    if (isRoomItem) return sign + name + "1" + goods.unit;
    if (code == GoodsCode::clothes) {
        const int wearerId = count;  // for clothes, the caller gives this id instead of a count
        const std::string wearer = rowOrBlank<CharaEntity>(wearerId).name;
        return sign + wearer + " " + name + "衣装1" + goods.unit;
    }
    return sign;
}

}  // namespace ZutaUtils
