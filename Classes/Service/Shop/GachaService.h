#pragma once
#include "DataModel/Shop/BonusItemDTO.h"
#include "DataModel/Shop/Gacha10BonusEntity.h"
#include "DataModel/Shop/GachaBaseEntity.h"
#include "DataModel/Shop/GachaHistoryDTO.h"
#include "DataModel/Shop/GachaItemDTO.h"
#include "DataModel/Shop/StepGachaBaseEntity.h"
#include "DataModel/Shop/VirtualCoinBonusBaseEntity.h"
#include "DataModel/Shop/VirtualCoinSaleEntity.h"
#include "Service/Shop/CoinService.h"
#include <optional>

// A draw, as the gacha's scene plays it out.
struct GachaDraw {
    enum class Kind { Single, Daily, Ten, Step };  // Daily: a single one that can be had once a day

    Kind kind = Kind::Single;
    int gachaId = 0;
    std::vector<GachaItemDTO> items = {};    // the best comes last
    std::vector<BonusItemDTO> bonuses = {};  // what the gift box got on top
    CoinType coinType = CoinType::Paid;      // as told by the screen that paid
    int stepId = 0, stepCount = 0;           // of a step-up gacha
};

// Gachas: which are offered, what they give and how likely, the draws, and what comes with draws and with coins.
class GachaService : public engine::Ref {
public:
    // ---- What is offered ----
    GachaBaseEntity getGacha(int gachaId) const;              // an empty one when there is none
    std::vector<GachaBaseEntity> getActiveGachaList() const;  // as the shop orders them
    void updatePlayerGachaHistoryToComfirmed(const std::vector<GachaBaseEntity>& seen);
    std::vector<GachaItemDTO> getGachaItemInfoList(int gachaId) const;
    // The furniture that ten draws can guarantee, or the rest of it.
    std::vector<int> getFurnitureIdList(int gachaId, bool isGacha10Target) const;
    int getNextEventFactor(int gachaId) const;  // from this rarity on, its furniture will help in the next event

    // ---- Draws: prepared here, and the player's when CoinService::useAddupCoins has paid for them ----
    // Nothing when the gacha has no such draw for the player now.
    std::optional<CoinPurchase> drawGacha(int gachaId, GachaDraw::Kind kind);
    void grant(const std::vector<int>& note);  // the draw of such a purchase
    GachaDraw lastDraw;                        // the last one paid for

    bool haveDailyPCoinGacha(const GachaBaseEntity& gacha) const { return gacha.type != 0; }
    bool hasTenDraws(const GachaBaseEntity& gacha) const { return gacha.coin_10 > 0; }
    bool canStartDailyGacha(int gachaId) const;
    std::vector<Gacha10BonusEntity> getGacha10BonusInfo(int gachaId) const;  // for the player's next ten
    std::optional<Gacha10BonusEntity> getTenDrawPromise(int gachaId) const;  // the bonus that they are sure to hold
    std::vector<GachaHistoryDTO> getDrawHistory() const;  // the latest first, as many as may be looked back on

    // ---- Step-up gachas: each draw leads to the next step, with its own price and odds ----
    std::vector<StepGachaBaseEntity> getStepUpGachaBaseInfoList(int gachaId) const;
    std::optional<StepGachaBaseEntity> getCurrentStep(int gachaId) const;
    bool shouldOpenStepUpGacha(int gachaId) const { return getCurrentStep(gachaId).has_value(); }
    std::vector<GachaItemDTO> getStepGachaItemInfoList(int gachaId) const;  // with the odds of the current step

    // ---- What comes on top of draws ----
    std::vector<BonusItemDTO> getGachaBonusDTOList(int gachaId, bool isTen) const;
    std::vector<BonusItemDTO> getStepGachaBonusItemInfoList(int stepId) const;

    // ---- Packs of coins, the cheapest first, and what comes on top of them ----
    std::vector<VirtualCoinEntity> getCoinPriceList() const;
    std::vector<VirtualCoinSaleEntity> getSaleCoinPriceList() const;
    // Looks whether a campaign runs. What it promises holds until the next look.
    bool isInCoinBonusTerm();
    std::vector<BonusItemDTO> getCoinBonusItemList(int packType) const;
    void earnCoinBonusIfPossible(int packType, long boughtAt);  // of the campaign that ran then

    // ---- A character points out the coins that the player lacks for a draw: at every so many looks at the gacha ----
    bool canShowCharaAppeal(const GachaBaseEntity& gacha);
    void resetNonpurchasableDisplayCount(int gachaId);

    // What such a draw would give out of these items; only chooses.
    std::vector<GachaItemDTO> selectItems(int gachaId, GachaDraw::Kind kind,
                                          const std::vector<GachaItemDTO>& all) const;

private:
    GachaDraw drawOf(const std::vector<int>& note) const;
    static std::vector<BonusItemDTO> earnBonuses(const GachaDraw& draw);

    std::optional<VirtualCoinBonusBaseEntity> _coinBonus;
};
