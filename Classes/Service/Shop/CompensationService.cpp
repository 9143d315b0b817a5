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

namespace {

struct Compensation {
    CommonItemEntity item;
    int eventId = 0;  // only for goods that are valid in one event
};

// Goods that this version of the app does not know have no name.
bool isAvailable(const CommonItemEntity& item) { return !ZutaUtils::DataUtil::getBonusItem(item).displayName.empty(); }

// Finds out which goods a gift from the server contains. Their number may include an id:
//
//     2          tickets
//     100'005    the furniture with the id 5
//     700'005    items of the event with the id 5
std::optional<Compensation> readCompensation(int itemNumber, int amount) {
    const Goods* goods = Goods::ofServerNumber(itemNumber);
    if (!goods) return std::nullopt;
    const int id = itemNumber - goods->number;  // of the furniture or event, for example; 0 for goods without ids
    Compensation compensation;
    compensation.item.item_type = goods->code;
    // `param` tells how many or, for single items such as furniture, which one.
    if (goods->isCounted) {
        compensation.item.param = amount;
        compensation.eventId = id;  // of the event to which the goods belong; 0: none
    } else {
        compensation.item.param = id;
    }
    if (!isAvailable(compensation.item)) return std::nullopt;
    return compensation;
}

}  // namespace

// Puts a gift into the gift box that makes up for a fault of the game. true: the player has it, maybe from an earlier
// call.
bool CompensationService::addItem(int id, int itemNumber, int amount, const std::string& message) {
    const bool wasAdded = rowById<PlayerCompensationEntity>(id).has_value();
    if (wasAdded) return true;
    const std::optional<Compensation> compensation = readCompensation(itemNumber, amount);
    if (!compensation) {
        engine::logWarning("Compensation %d has to wait: this app has no goods with the number %d", id, itemNumber);
        return false;
    }
    PlayerDAO<PlayerCompensationEntity>::getInstance()->addRecord(id);
    const auto& [item, eventId] = *compensation;
    // Only gifts of coins need a reason, for the server.
    const auto reason = item.item_type == GoodsCode::coin ? GCoinID::Compensation : GCoinID::None;
    game()->getGiftBoxSvc()->addGift(reason, item, message, eventId);
    return true;
}

// After a fault of the game, the master data has a gift for all players, which each of them gets once.
void CompensationService::checkTotalCompensation() {
    // Stores each gift together with the record that the player has it: else a crash could lead to a second gift.
    Transaction transaction;
    for (const TotalCompEntity& row : openRows<TotalCompEntity>()) {
        const int id = -row.id;  // negative, as the server's gifts for single players have positive ids
        // Older versions of the app stored only the id of the last gift.
        const bool wasAddedByOlderVersion = row.id <= player().curr_total_comp_id;
        if (!wasAddedByOlderVersion) addItem(id, row.item_id, row.amount, row.message);  // ignores known ids
    }
    transaction.commit();
}
