// GachaService: the bonuses for draws and for coin purchases. They all go to the gift box.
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

template <class Row> static std::vector<BonusItemDTO> asItems(const std::vector<Row>& rows) {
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
    return asItems(
        openRowsWhere<GachaBonusEntity>([=](auto& bonus) { return group != 0 && bonus.bonus_group == group; }));
}

std::vector<BonusItemDTO> GachaService::getStepGachaBonusItemInfoList(int stepId) const {
    return asItems(openRowsWhere<StepGachaBonusItemEntity>([=](auto& bonus) { return bonus.step_gacha_id == stepId; }));
}

// ---- Packs of coins ----

// Of several open rows for the same pack only the first is sold, since a receipt names no more than the pack.
template <class Pack> static std::vector<Pack> packsForSale(std::vector<Pack> packs) {
    std::set<int> types;
    std::erase_if(packs, [&](auto& pack) { return !types.insert(pack.type).second; });
    std::ranges::stable_sort(packs, {}, &Pack::price);
    return packs;
}

std::vector<VirtualCoinEntity> GachaService::getCoinPriceList() const {
    return packsForSale(openRows<VirtualCoinEntity>());
}

std::vector<VirtualCoinSaleEntity> GachaService::getSaleCoinPriceList() const {
    auto sales = packsForSale(openRowsWhere<VirtualCoinSaleEntity>([](auto& sale) { return sale.is_open; }));
    std::erase_if(sales, [](auto& sale) { return !PurchaseService::canPurchaseSaleItem(sale); });
    return sales;
}

static bool isRunning(const VirtualCoinBonusBaseEntity& campaign, std::int64_t time) {
    auto announcement = rowById<AnnounceEntity>(campaign.announce_id);
    // Only the announcement's dates count. An app that lacks its picture gives the same bonuses.
    return announcement && game()->isUnlockedCommon<CommonUnlockEntity>(*announcement, time);
}

bool GachaService::isInCoinBonusTerm() const {
    return std::ranges::any_of(allRows<VirtualCoinBonusBaseEntity>(),
                               [now = getNow()](auto& campaign) { return isRunning(campaign, now); });
}

static std::vector<VirtualCoinBonusItemEntity> coinBonusesAt(std::int64_t time, int packType) {
    return rowsWhere<VirtualCoinBonusItemEntity>([=](auto& item) {
        return item.coin_id == packType && isRunning(rowOrBlank<VirtualCoinBonusBaseEntity>(item.bonus_id), time);
    });
}

std::vector<BonusItemDTO> GachaService::getCoinBonusItemList(int packType, std::int64_t time) const {
    return asItems(coinBonusesAt(time, packType));
}

bool GachaService::isStillOffered(const VirtualCoinEntity& pack, std::int64_t since) const {
    const auto bonusesThen = coinBonusesAt(since, pack.type);
    const auto bonusesNow = coinBonusesAt(getNow(), pack.type);
    constexpr auto id = &VirtualCoinBonusItemEntity::id;
    return game()->isUnlockedCommon(pack, getNow()) && std::ranges::includes(bonusesNow, bonusesThen, {}, id, id);
}

void GachaService::earnCoinBonusIfPossible(int packType, std::int64_t boughtAt) {
    const auto bonuses = coinBonusesAt(boughtAt, packType);
    for (const auto& item : bonuses)
        game()->getGiftBoxSvc()->addGift(tamberlink::GCoinID::CoinPurchase, item,
                                         rowOrBlank<VirtualCoinBonusBaseEntity>(item.bonus_id).text);
    if (!bonuses.empty())
        PlayerDAO<PlayerUnseenDealEntity>::getInstance()->addRecord({.pack_type = packType, .bought_at = boughtAt});
}

std::optional<std::vector<BonusItemDTO>> GachaService::takeUpUnseenCoinBonus() {
    if (!db::isSaving()) return std::nullopt;  // what cannot be taken away would come again and again
    for (const auto& deal : allRows<PlayerUnseenDealEntity>()) {
        if (deal.pack_type == 0) continue;
        _unseenBonus = deal.id;
        return getCoinBonusItemList(deal.pack_type, deal.bought_at);
    }
    return std::nullopt;
}

void GachaService::setCoinBonusSeen() { forgetUnseen(_unseenBonus); }
