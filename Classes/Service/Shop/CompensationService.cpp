#include "Service/Shop/CompensationService.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Shop/TotalCompEntity.h"
#include "GameManager.h"
#include "Service/OpenRows.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/Goods.h"
#include "engine/base/Log.h"
#include <algorithm>

using tamberlink::GCoinID;

void CompensationService::addItem(int itemNumber, int amount, const std::string& message) {
    const Goods* goods = Goods::ofNumber(itemNumber);
    if (!goods) return engine::logWarning("A compensation is left out: no goods have the number %d", itemNumber);
    const int id = itemNumber - goods->number;
    const CommonItemEntity item{goods->code, goods->isCounted ? amount : id};
    auto reason = item.item_type == "G" ? GCoinID::Compensation : GCoinID::None;
    game()->getGiftBoxSvc()->addGift(reason, item, message, id);
}

void CompensationService::checkTotalCompensation() {
    int& last = player().curr_total_comp_id;
    const auto rows = openRowsWhere<TotalCompEntity>([last](auto& row) { return row.id > last; });
    if (rows.empty()) return;
    Transaction together;  // so that a gift cannot be granted twice
    for (const TotalCompEntity& row : rows) addItem(row.item_id, row.amount, row.message);
    last = rows.back().id;
    game()->savePlayerData();
    together.commit();
}
