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

// A draw, as the gacha's scene plays it out.
struct GachaDraw {
    enum class Kind { Single, Daily, Ten, Step };  // Daily: a single draw, once a day

    Kind kind = Kind::Single;
    int gachaId = 0;
    std::vector<GachaItemDTO> items = {};    // the best comes last
    std::vector<BonusItemDTO> bonuses = {};  // they go to the gift box
    CoinType coinType = CoinType::Paid;
    int stepCount = 0;         // of a step-up gacha
    std::int64_t drawnAt = 0;  // it may be paid for much later

    // The form in which a draw is stored until the player has seen it.
    std::string serialize() const;
    static std::optional<GachaDraw> parse(const std::string& text);
};

// The gachas: which are on offer, their items and odds, the draws, and the bonuses for draws and coin purchases.
class GachaService : public engine::Ref {
public:
    // ---- What is offered ----
    GachaBaseEntity getGacha(int gachaId) const;              // an empty one when there is none
    std::vector<GachaBaseEntity> getActiveGachaList() const;  // as the shop orders them
    void updatePlayerGachaHistoryToComfirmed(const std::vector<GachaBaseEntity>& seen);
    std::vector<GachaItemDTO> getGachaItemInfoList(int gachaId) const;
    // The furniture that ten draws can guarantee, or the rest of it.
    std::vector<int> getFurnitureIdList(int gachaId, bool isGacha10Target) const;
    int getNextEventFactor(int gachaId) const;  // the lowest rarity that gives a bonus in the next event

    // ---- Draws: prepared here, and granted when CoinService::useAddupCoins has paid for them ----
    // Returns nullopt when the gacha does not offer the player this kind of draw now.
    [[nodiscard]] std::optional<CoinPurchase> drawGacha(int gachaId, GachaDraw::Kind kind);
    void grant(const std::string& storedDraw, CoinType coinType);  // grants the draw of a CoinPurchase
    GachaDraw lastDraw;  // the last one paid for, which the gacha's scene plays

    bool haveDailyPCoinGacha(const GachaBaseEntity& gacha) const { return gacha.type != GachaType::Premiere; }
    bool hasTenDraws(const GachaBaseEntity& gacha) const { return gacha.coin_10 > 0; }
    bool canStartDailyGacha(int gachaId) const;
    std::vector<Gacha10BonusEntity> getGacha10BonusInfo(int gachaId) const;  // for the player's next ten draws
    std::optional<Gacha10BonusEntity> getTenDrawPromise(int gachaId) const;  // the bonus that they guarantee
    std::vector<GachaHistoryDTO> getDrawHistory() const;  // the latest first, up to the history's limit

    // ---- Step-up gachas: each draw leads to the next step, with its own price and odds ----
    std::vector<StepGachaBaseEntity> getStepUpGachaBaseInfoList(int gachaId) const;
    std::optional<StepGachaBaseEntity> getCurrentStep(int gachaId) const;
    bool shouldOpenStepUpGacha(int gachaId) const { return getCurrentStep(gachaId).has_value(); }
    std::vector<GachaItemDTO> getStepGachaItemInfoList(int gachaId) const;  // with the odds of the current step

    // ---- Bonuses for draws ----
    std::vector<BonusItemDTO> getGachaBonusDTOList(int gachaId, bool isTen) const;
    std::vector<BonusItemDTO> getStepGachaBonusItemInfoList(int stepId) const;

    // ---- Packs of coins, the cheapest first, and their bonuses ----
    std::vector<VirtualCoinEntity> getCoinPriceList() const;
    std::vector<VirtualCoinSaleEntity> getSaleCoinPriceList() const;
    // Whether the pack comes now with all that it came with then.
    bool isStillOffered(const VirtualCoinEntity& pack, std::int64_t since) const;
    bool isInCoinBonusTerm() const;
    // What all campaigns add to a pack that is bought at that time.
    std::vector<BonusItemDTO> getCoinBonusItemList(int packType, std::int64_t time) const;
    void earnCoinBonusIfPossible(int packType, std::int64_t boughtAt);

    // ---- What a deal has brought, until the player has seen it; it may have been settled on another screen or before
    // a restart ----
    bool hasUnseenDraw() const;
    bool takeUpUnseenDraw();  // makes the oldest one the lastDraw; false: there is none
    void setDrawSeen();       // the one that was taken up
    std::optional<std::vector<BonusItemDTO>> takeUpUnseenCoinBonus();  // what came with the oldest pack
    void setCoinBonusSeen();                                           // the one that was taken up

    // ---- The character who points out missing coins; she appears on every few views of the gacha ----
    bool canShowCharaAppeal(const GachaBaseEntity& gacha);  // counts this view
    void resetNonpurchasableDisplayCount(int gachaId);

    // Draws from these items as that kind of draw would, without granting anything.
    std::vector<GachaItemDTO> selectItems(int gachaId, GachaDraw::Kind kind,
                                          const std::vector<GachaItemDTO>& all) const;

private:
    std::vector<BonusItemDTO> getBonusesOf(const GachaDraw& draw) const;
    static void forgetUnseen(int id);

    int _unseenDraw = 0, _unseenBonus = 0;  // the rows that were taken up
};
