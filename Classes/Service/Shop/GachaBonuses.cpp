// GachaService: bonuses for draws and for packs of coins, which are put into the gift box.
#include "DataModel/DAO/PlayerDAO.h"
#include "DataModel/DAO/Saving.h"
#include "DataModel/News/AnnounceEntity.h"
#include "DataModel/Rows.h"
#include "DataModel/Shop/GachaBonusEntity.h"
#include "DataModel/Shop/PlayerUnseenDealEntity.h"
#include "DataModel/Shop/StepGachaBonusItemEntity.h"
#include "DataModel/Shop/VirtualCoinBonusBaseEntity.h"
#include "DataModel/Shop/VirtualCoinBonusItemEntity.h"
#include "Service/Game/DataUtil.h"
#include "Service/OpenRows.h"
#include "Service/Shop/GachaService.h"
#include "Service/Shop/GiftBoxService.h"
#include "Service/Shop/PurchaseService.h"
#include <algorithm>
#include <set>

using PWUtils::TimeUtil::getNow;

// Turns the gifts of a table into items as the screens show them. `text`, which only some tables have, is a message for
// the gift box.
template <class Row> static std::vector<BonusItemDTO> toBonusItems(const std::vector<Row>& rows) {
    std::vector<BonusItemDTO> items;
    for (const Row& row : rows) {
        items.push_back(ZutaUtils::DataUtil::getBonusItem(row));
        if constexpr (requires { row.text; }) items.back().text = row.text;
    }
    return items;
}

// ---- Draws ----

std::vector<BonusItemDTO> GachaService::getGachaBonusDTOList(int gachaId, bool isTen) const {
    const auto gacha = getGacha(gachaId);
    const int group = isTen ? gacha.bonus_group_10 : gacha.bonus_group;
    return toBonusItems(
        openRowsWhere<GachaBonusEntity>([=](auto& bonus) { return group != 0 && bonus.bonus_group == group; }));
}

std::vector<BonusItemDTO> GachaService::getStepGachaBonusItemInfoList(int stepId) const {
    return toBonusItems(
        openRowsWhere<StepGachaBonusItemEntity>([=](auto& bonus) { return bonus.step_gacha_id == stepId; }));
}

// ---- Packs of coins ----

// Keeps only the first pack of each type, as a receipt names only the type of the pack.
template <class Pack> static std::vector<Pack> selectForSale(std::vector<Pack> packs) {
    std::set<int> types;
    std::erase_if(packs, [&types](const Pack& pack) {
        const bool isFirst = types.insert(pack.type).second;
        return !isFirst;
    });
    std::ranges::stable_sort(packs, std::less(), &Pack::price);
    return packs;
}

std::vector<VirtualCoinEntity> GachaService::getCoinPriceList() const {
    return selectForSale(openRows<VirtualCoinEntity>());
}

std::vector<VirtualCoinSaleEntity> GachaService::getSaleCoinPriceList() const {
    auto sales = selectForSale(openRowsWhere<VirtualCoinSaleEntity>([](auto& sale) { return sale.is_open; }));
    std::erase_if(sales, [](auto& sale) { return !PurchaseService::canPurchaseSaleItem(sale); });
    return sales;
}

static bool isRunning(const VirtualCoinBonusBaseEntity& campaign, std::int64_t time) {
    const auto announcement = rowById<AnnounceEntity>(campaign.announce_id);
    // Only the schedule counts, even if this version of the app lacks the announcement's picture.
    return announcement && game()->isUnlockedCommon<CommonUnlockEntity>(*announcement, time);
}

bool GachaService::isInCoinBonusTerm() const {
    return std::ranges::any_of(allRows<VirtualCoinBonusBaseEntity>(),
                               [now = getNow()](auto& campaign) { return isRunning(campaign, now); });
}

static std::vector<VirtualCoinBonusItemEntity> getCoinBonuses(std::int64_t time, int packType) {
    return rowsWhere<VirtualCoinBonusItemEntity>([=](auto& item) {
        return item.coin_id == packType && isRunning(rowOrBlank<VirtualCoinBonusBaseEntity>(item.bonus_id), time);
    });
}

std::vector<BonusItemDTO> GachaService::getCoinBonusItemList(int packType, std::int64_t time) const {
    return toBonusItems(getCoinBonuses(time, packType));
}

// Asked before the player pays: else a pack of coins could come without the gifts that the shop has shown.
bool GachaService::isStillOffered(const VirtualCoinEntity& pack, std::int64_t seenAt) const {
    if (!game()->isUnlockedCommon(pack, getNow())) return false;
    const auto bonusesThen = getCoinBonuses(seenAt, pack.type);
    const auto bonusesNow = getCoinBonuses(getNow(), pack.type);
    return std::ranges::all_of(bonusesThen, [&bonusesNow](const VirtualCoinBonusItemEntity& bonus) {
        return std::ranges::count(bonusesNow, bonus.id, &VirtualCoinBonusItemEntity::id) > 0;
    });
}

// Puts the gifts that come with a bought pack of coins into the gift box: those of the campaigns that ran when the
// player ordered it, even if they have ended since.
void GachaService::earnCoinBonusIfPossible(int packType, std::int64_t boughtAt) {
    const auto bonuses = getCoinBonuses(boughtAt, packType);
    if (bonuses.empty()) return;
    for (const VirtualCoinBonusItemEntity& bonus : bonuses) {
        const std::string message = rowOrBlank<VirtualCoinBonusBaseEntity>(bonus.bonus_id).text;
        game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::CoinPurchase, bonus, message);
    }
    // A popup shows the gifts later, maybe after a restart: see loadUnseenCoinBonus().
    PlayerDAO<PlayerUnseenDealEntity>::getInstance()->addRecord({.pack_type = packType, .bought_at = boughtAt});
}

// Packs of coins can come with gifts, which a popup shows to the player. This finds those of the oldest pack that the
// popup has not shown yet.
std::optional<std::vector<BonusItemDTO>> GachaService::loadUnseenCoinBonus() {
    if (db::hasSavingStopped()) return std::nullopt;  // else the same bonus would be shown again and again
    for (const PlayerUnseenDealEntity& deal : allRows<PlayerUnseenDealEntity>()) {
        const bool isPack = deal.pack_type != 0;  // the table also has gacha draws that the player has not seen
        if (!isPack) continue;
        _shownBonus = deal.id;  // when the popup closes, markCoinBonusSeen() deletes this row
        return getCoinBonusItemList(deal.pack_type, deal.bought_at);
    }
    return std::nullopt;
}

void GachaService::markCoinBonusSeen() { markPurchaseSeen(_shownBonus); }
