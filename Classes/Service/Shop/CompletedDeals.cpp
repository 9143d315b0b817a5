// CoinService: what the player gets when the server has carried out a deal.
#include "DataModel/DAO/Saving.h"
#include "DataModel/DAO/Transaction.h"
#include "DataModel/Room/PlayerRoomEntity.h"
#include "DataModel/Rows.h"
#include "Service/Dungeon/DungeonService.h"
#include "Service/Game/CommonService.h"
#include "Service/Game/DataUtil.h"
#include "Service/Room/RoomService.h"
#include "Service/Server/ServerUtil.h"
#include "Service/Shop/CoinService.h"
#include "Service/Shop/GachaService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/Goods.h"
#include "Service/Shop/ShopService.h"
#include "Utils/StringUtil.h"
#include <algorithm>

using Deal = PlayerCoinDealEntity;

// ---- Purchases ----

void CoinPurchase::grant() const {
    if (!draw.empty())
        gachas()->grant(draw, coinType);
    else if (itemCode == ItemCode::BattleRetry)
        dungeon()->grantPaidRetry();
    else
        shop()->grant(itemCode, amount);
}

// Returns the coins as a gift, since only the server can add coins.
static void refund(const Deal& purchase) {
    CommonItemEntity coins;
    coins.item_type = GoodsCode::coin;
    coins.param = -purchase.paid_change - purchase.free_change;
    game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::Compensation, coins, "二重のお支払い分をお返しします。");
}

// The server has taken the coins for a purchase. Now the player gets the goods or, after paying for them twice, the
// coins back.
static void completePurchase(const Deal& purchase) {
    const bool isDraw = !purchase.details.empty();  // for a gacha, the details are the drawn items
    // Some things are sold only once. If the first payment seemed to fail, the player may have paid for them again.
    const bool isPaidTwice = !isDraw && !shop()->canReceive(purchase.item_code);
    if (isPaidTwice) {
        refund(purchase);
        return;
    }
    const bool hasTakenPaidCoins = purchase.paid_change != 0;  // for the gacha's scene, which shows the kind of coin
    const CoinPurchase goods{.itemCode = purchase.item_code,
                             .amount = purchase.amount,
                             .draw = purchase.details,
                             .coinType = hasTakenPaidCoins ? CoinType::Paid : CoinType::Free};
    goods.grant();
}

static std::string getAnalyticsName(int itemCode, int amount) {
    const Goods* goods = Goods::ofCoinPurchase(itemCode);
    if (goods) return PWUtils::StringUtil::fill(goods->purchaseName, {std::to_string(amount)});
    if (itemCode == ItemCode::MapTickets) return "ticket-" + std::to_string(amount);
    if (itemCode == ItemCode::BattleRetry) return "dungeonBattleRetry";
    if (ItemCode::isRoom(itemCode)) return "roomAdd";
    if (ItemCode::isRoomExtension(itemCode)) return "roomExtend";
    if (ItemCode::isGacha(itemCode)) return "gacha";
    return "";  // nothing to report here: for a draw from a step-up gacha, GachaService tells the analytics
}

static bool isForRooms(int itemCode) {
    const Goods* goods = Goods::ofCoinPurchase(itemCode);
    const bool isRoomItem = goods && goods->roomItem;
    return isRoomItem || ItemCode::isRoom(itemCode) || ItemCode::isRoomExtension(itemCode);
}

static void reportSpending(int itemCode, int amount) {
    const std::string name = getAnalyticsName(itemCode, amount);
    if (!name.empty()) CommonService::sendEvent("useCoin", name);
    const std::string code = std::to_string(itemCode);
    if (ItemCode::isGacha(itemCode)) CommonService::sendEvent("gacha", code);
    if (isForRooms(itemCode)) CommonService::sendEvent("furniture", code + "-coin");
}

// ---- Sales ----

// For a wallpaper that the player has sold: if all copies are in use, one room gets the default wallpaper instead.
static void ensureUnusedWallpaper(const MakeOverItemDTO& wallpaper) {
    const bool hasUnusedCopy = rooms()->getUnsedCount(wallpaper) > 0;
    if (hasUnusedCopy) return;
    for (const auto& [roomId, room] : game()->_playerRoomList.rows()) {
        if (room.bg_id != wallpaper.bg.id) continue;
        rooms()->changeBg(roomId, RoomService::defaultWallpaper);
        return;
    }
}

static void ensureUnusedFurniture(int furnitureId) {
    const auto copies = rowsWhere<PlayerFurnitureEntity>([=](auto& copy) { return copy.furniture_id == furnitureId; });
    const bool areAllInUse = std::ranges::all_of(copies, &PlayerFurnitureEntity::isInUse);
    if (copies.empty() || !areAllInUse) return;
    PlayerFurnitureEntity copy = copies.back();
    rooms()->popFurniture(copy);
}

// A sold item stays with the player until the server has added the coins. By then, the player may have placed it in a
// room, from which it has to be removed.
static void ensureUnusedCopy(const MakeOverItemDTO& item) {
    switch (item.type) {
    case MakeOverItemType::Poster: rooms()->ensureUnusedPosterCopy(item.poster.id); break;
    case MakeOverItemType::Bg: ensureUnusedWallpaper(item); break;
    case MakeOverItemType::Furniture: ensureUnusedFurniture(item.furniture.id); break;
    }
}

// The player has sold a room item. The server has added the coins, so the item goes now.
static void completeSale(int itemCode) {
    const auto [type, id] = ZutaUtils::ServerUtil::getRoomItem(itemCode);
    MakeOverItemDTO item = ZutaUtils::DataUtil::getMOItem(type, id);
    // Only spare copies can be sold, so the player always keeps one. But if a sale has seemed to fail, the player may
    // have sold the same copy again: then the server has paid twice, and the second time, there is none to take.
    const bool isLastCopy = rooms()->getTotalCount(item) <= 1;
    if (isLastCopy) return;
    ensureUnusedCopy(item);  // the player may have placed the sold copy in a room meanwhile
    rooms()->sellMakeOverItem(item);
}

// ---- All deals ----

// The server has changed the number of coins. Now comes the other half of the deal, such as the goods for the player.
static void applyDeal(const Deal& deal) {
    switch (deal.kind) {
    case Deal::Purchase: completePurchase(deal); break;
    case Deal::Gifts:  // of coins; the details are the gifts' ids, such as "3,7"
        game()->getGiftBoxSvc()->markGCoinsReceived(PWUtils::StringUtil::split_int(deal.details, ","));
        break;
    case Deal::Sale: completeSale(deal.item_code); break;
    }
}

// Gives the player what a deal brings, once the server has changed the number of coins for it. false: this could not be
// stored, and the next start tries again.
bool CoinService::completeDeal(const Deal& deal) {
    Transaction transaction;  // the record is only deleted if the goods are stored, too
    if (!deleteDealRecord(deal)) return false;
    // When the answer to a purchase is lost, the number of coins shows whether it was paid for. The change by this deal
    // must not be mistaken for the effect of such a purchase, so the game notes that it is expected.
    coins()->expectCoinChange(deal.paid_change, deal.free_change);
    applyDeal(deal);
    const int result = transaction.commit();
    // heldBack is no failure: during a turn on the board, all changes are only stored at its end.
    const bool isStored = result == 0 || result == db::heldBack;
    if (!isStored) return false;
    if (deal.kind == Deal::Purchase) reportSpending(deal.item_code, deal.amount);
    return true;
}

// The server has already changed the number of coins for these deals. Now the player gets what they bring.
std::vector<Deal> CoinService::completeEachDeal(const std::vector<Deal>& carriedOut) {
    std::vector<Deal> completed;
    for (const Deal& deal : carriedOut) {
        const bool isStored = completeDeal(deal);
        if (isStored) completed.push_back(deal);
    }
    return completed;
}
