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

std::string ItemUtil::getBonusText(std::string_view code, int count, const std::string& name, bool plus) {
    const Goods& goods = Goods::of(code);
    std::string text = plus ? "+" : "";
    if (*goods.name) return text + goods.name + std::to_string(count) + goods.unit;
    if (goods.thing) return text + name + "1" + goods.unit;
    if (code == GoodsCode::clothes)
        return text + rowOrBlank<CharaEntity>(count).name + " " + name + "衣装1" + goods.unit;
    return text;
}

}  // namespace ZutaUtils
