#pragma once
#include "DataModel/Shop/BonusItemDTO.h"
#include "DataModel/Shop/Gacha10BonusEntity.h"
#include "DataModel/Shop/GachaBaseEntity.h"
#include "DataModel/Shop/GachaHistoryDTO.h"
#include "DataModel/Shop/GachaItemDTO.h"
#include "DataModel/Shop/StepGachaBaseEntity.h"
#include "DataModel/Shop/VirtualCoinSaleEntity.h"
#include "Service/Shop/CoinService.h"
#include <optional>

struct GachaDraw {
    enum class Kind { Single, Daily, Ten, Step };  // Daily: one item, once a day

    Kind kind = Kind::Single;
    int gachaId = 0;
    std::vector<GachaItemDTO> items = {};  // the best item comes last
    std::vector<BonusItemDTO> bonuses = {};
    CoinType coinType = CoinType::Paid;
    int stepCount = 0;         // from 1 on; 0: not a step-up gacha
    std::int64_t drawnAt = 0;  // the payment may be much later

    std::string serialize() const;
    // nullopt: this is no draw, or all of its items are gone from the game.
    static std::optional<GachaDraw> parse(const std::string& text);
};

// A gacha sells random items. This class also grants the bonuses for packs of coins.
class GachaService : public engine::Ref {
public:
    // ---- What is offered ----
    GachaBaseEntity getGacha(int gachaId) const;              // blank for an unknown id
    std::vector<GachaBaseEntity> getActiveGachaList() const;  // also the present event's; in the order of the shop
    void updatePlayerGachaHistoryToComfirmed(const std::vector<GachaBaseEntity>& seen);  // removes the "new" badges
    std::vector<GachaItemDTO> getGachaItemInfoList(int gachaId) const;                   // with their odds
    // A draw of ten guarantees one item of a certain group: `isGacha10Target` returns the furniture in it, otherwise
    // the rest.
    std::vector<int> getFurnitureIdList(int gachaId, bool isGacha10Target) const;
    // A rarity, not a factor: items of this rarity or above bring more event items in the next event.
    int getNextEventFactor(int gachaId) const;

    // ---- Draws ----
    // To be paid by CoinService::useAddupCoins. nullopt: not possible now.
    [[nodiscard]] std::optional<CoinPurchase> drawGacha(int gachaId, GachaDraw::Kind kind);
    void grant(const std::string& storedDraw, CoinType coinType);
    GachaDraw lastDraw;

    // A cheaper draw, once a day and only for paid coins.
    bool haveDailyPCoinGacha(const GachaBaseEntity& gacha) const { return gacha.type != GachaType::Premiere; }
    bool hasTenDraws(const GachaBaseEntity& gacha) const { return gacha.coin_10 > 0; }
    bool canStartDailyGacha(int gachaId) const;
    std::vector<Gacha10BonusEntity> getGacha10BonusInfo(int gachaId) const;  // campaign bonuses of the next draw of ten
    std::optional<Gacha10BonusEntity> getGuaranteedTenDrawBonus(int gachaId) const;
    std::vector<GachaHistoryDTO> getDrawHistory() const;  // the newest first, without items that the game no longer has

    // ---- Step-up gachas: each draw leads to the next step, with its own price and odds ----
    std::vector<StepGachaBaseEntity> getStepUpGachaBaseInfoList(int gachaId) const;
    // The step to draw next; nullopt after the last one, and for other gachas.
    std::optional<StepGachaBaseEntity> getCurrentStep(int gachaId) const;
    bool shouldOpenStepUpGacha(int gachaId) const { return getCurrentStep(gachaId).has_value(); }
    std::vector<GachaItemDTO> getStepGachaItemInfoList(int gachaId) const;

    // ---- Bonuses for draws ----
    std::vector<BonusItemDTO> getGachaBonusDTOList(int gachaId, bool isTen) const;
    std::vector<BonusItemDTO> getStepGachaBonusItemInfoList(int stepId) const;

    // ---- Packs of coins, the cheapest first, and their bonuses ----
    std::vector<VirtualCoinEntity> getCoinPriceList() const;          // at the usual price
    std::vector<VirtualCoinSaleEntity> getSaleCoinPriceList() const;  // only those that the player can still buy
    // Whether the pack still has all the bonuses that the player saw at `seenAt`.
    bool isStillOffered(const VirtualCoinEntity& pack, std::int64_t seenAt) const;
    bool isInCoinBonusTerm() const;  // whether packs of coins come with gifts now
    std::vector<BonusItemDTO> getCoinBonusItemList(int packType, std::int64_t time) const;
    // Call this when the server has accepted the receipt. The gifts are those of the time of the order.
    void earnCoinBonusIfPossible(int packType, std::int64_t boughtAt);

    // ---- Draws and coin bonuses that the player has not seen yet, as after a payment on another screen ----
    bool hasUnseenDraw() const;
    bool loadOldestUnseenDraw();  // copies it to lastDraw; false: there is none
    void markDrawSeen();          // marks lastDraw
    // The gifts of one pack of coins until markCoinBonusSeen() is called, then those of the next. nullopt: the player
    // has seen all.
    std::optional<std::vector<BonusItemDTO>> loadUnseenCoinBonus();
    void markCoinBonusSeen();

    // ---- A character who tells the player how few coins are missing for a draw ----
    // Call this once for each look at the gacha, as it counts them.
    bool canShowCharaAppeal(const GachaBaseEntity& gacha);
    void resetNonpurchasableDisplayCount(int gachaId);  // canShowCharaAppeal() can then be true at the next look

    // The items in the order in which they are shown.
    std::vector<GachaItemDTO> selectItems(int gachaId, GachaDraw::Kind kind,
                                          const std::vector<GachaItemDTO>& all) const;

private:
    std::vector<BonusItemDTO> getBonusesOf(const GachaDraw& draw) const;
    static void markPurchaseSeen(int id);  // of a PlayerUnseenDealEntity

    int _shownDraw = 0, _shownBonus = 0;  // ids of PlayerUnseenDealEntity
};
