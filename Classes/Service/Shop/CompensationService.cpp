#include "Service/Shop/CompensationService.h"
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Game/PlayerEntity.h"
#include "DataModel/Shop/PlayerCompensationEntity.h"
#include "DataModel/Shop/TotalCompEntity.h"
#include "GameManager.h"
#include "Service/Game/DataUtil.h"
#include "Service/OpenRows.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/Goods.h"
#include "engine/base/Log.h"

using tamberlink::GCoinID;

// Puts a gift that makes up for a fault of the game into the gift box, once. Returns false if the gift has to wait for
// a newer version of the app, which knows the goods.
bool CompensationService::addItem(int id, int itemNumber, int amount, const std::string& message) {
    const bool wasAdded = rowById<PlayerCompensationEntity>(id).has_value();
    if (wasAdded) return true;
    // `itemNumber` is the number of a kind of goods, such as 2 for tickets. For a room item, clothes or the goods of an
    // event, an id is added: 100005 is the furniture with the id 5.
    const Goods* goods = Goods::ofNumber(itemNumber);
    const int itemId = goods ? itemNumber - goods->number : 0;
    CommonItemEntity item;
    if (goods) item = {std::string(goods->code), goods->isCounted ? amount : itemId};
    const bool isKnown = !ZutaUtils::DataUtil::getBonusItem(item).displayName.empty();
    if (!isKnown) {
        engine::logWarning("Compensation %d has to wait: this app has no goods with the number %d", id, itemNumber);
        return false;
    }
    PlayerDAO<PlayerCompensationEntity>::getInstance()->addRecord(id);
    const auto reason = item.item_type == GoodsCode::coin ? GCoinID::Compensation : GCoinID::None;
    game()->getGiftBoxSvc()->addGift(reason, item, message, /*eventId=*/itemId);  // ignored for goods of no event
    return true;
}

// Puts the gifts that the master data has for all players into the gift box, each once.
void CompensationService::checkTotalCompensation() {
    Transaction transaction;  // so that a gift cannot be granted twice
    for (const TotalCompEntity& row : openRows<TotalCompEntity>()) {
        const int id = -row.id;  // negative, as the positive ids are the server's
        const bool wasAddedByOlderVersion = row.id <= player().curr_total_comp_id;  // it noted only the last gift
        if (!wasAddedByOlderVersion) addItem(id, row.item_id, row.amount, row.message);
    }
    transaction.commit();
}
