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

// The result of a draw from a gacha, which the gacha's scene shows.
struct GachaDraw {
    enum class Kind { Single, Daily, Ten, Step };  // Daily: one item, once a day. Step: from a step-up gacha

    Kind kind = Kind::Single;
    int gachaId = 0;
    std::vector<GachaItemDTO> items = {};    // the best item comes last
    std::vector<BonusItemDTO> bonuses = {};  // gifts that come with the draw
    CoinType coinType = CoinType::Paid;
    int stepCount = 0;         // which step of a step-up gacha was drawn, from 1 on; 0 for other gachas
    std::int64_t drawnAt = 0;  // the time of the draw; the payment may be much later

    std::string serialize() const;                                   // writes the draw as a JSON text
    static std::optional<GachaDraw> parse(const std::string& text);  // nullopt: no draw, or all its items are gone
};

// The gachas, from which the player draws items at random: which ones are open, their items and odds, the draws, and
// the bonuses for draws and for buying coins.
class GachaService : public engine::Ref {
public:
    // ---- What is offered ----
    GachaBaseEntity getGacha(int gachaId) const;              // returns a blank row for an unknown id
    std::vector<GachaBaseEntity> getActiveGachaList() const;  // the open gachas, in the order of the shop
    void updatePlayerGachaHistoryToComfirmed(const std::vector<GachaBaseEntity>& seen);  // removes the "new" badges
    std::vector<GachaItemDTO> getGachaItemInfoList(int gachaId) const;  // the items that can be drawn, with odds
    // Returns the ids of the gacha's furniture. A draw of ten guarantees one item from a certain group: with
    // `isGacha10Target`, returns only the furniture in this group, otherwise only the other furniture.
    std::vector<int> getFurnitureIdList(int gachaId, bool isGacha10Target) const;
    // Returns a rarity, not a factor: items of this rarity or above bring more event items in the next event.
    int getNextEventFactor(int gachaId) const;

    // ---- Draws ----
    // Draws the items, which the player gets when CoinService::useAddupCoins has paid for them. Returns nullopt when
    // the player cannot make this kind of draw now.
    [[nodiscard]] std::optional<CoinPurchase> drawGacha(int gachaId, GachaDraw::Kind kind);
    void grant(const std::string& storedDraw, CoinType coinType);  // gives the player the items of a paid draw
    GachaDraw lastDraw;                                            // the paid draw that the gacha's scene shows

    // Whether the gacha has a draw at a lower price, once a day.
    bool haveDailyPCoinGacha(const GachaBaseEntity& gacha) const { return gacha.type != GachaType::Premiere; }
    // Whether the player can buy ten draws at once.
    bool hasTenDraws(const GachaBaseEntity& gacha) const { return gacha.coin_10 > 0; }
    bool canStartDailyGacha(int gachaId) const;  // whether the player can still make today's draw
    std::vector<Gacha10BonusEntity> getGacha10BonusInfo(int gachaId) const;  // campaign bonuses of the next draw of ten
    // The items that a campaign guarantees in the next draw of ten; nullopt: none.
    std::optional<Gacha10BonusEntity> getGuaranteedTenDrawBonus(int gachaId) const;
    std::vector<GachaHistoryDTO> getDrawHistory() const;  // the latest draws, the newest first

    // ---- Step-up gachas: each draw leads to the next step, with its own price and odds ----
    std::vector<StepGachaBaseEntity> getStepUpGachaBaseInfoList(int gachaId) const;  // all steps of a step-up gacha
    std::optional<StepGachaBaseEntity> getCurrentStep(int gachaId) const;  // the step that the player draws next
    // Whether the player can still draw a step.
    bool shouldOpenStepUpGacha(int gachaId) const { return getCurrentStep(gachaId).has_value(); }
    std::vector<GachaItemDTO> getStepGachaItemInfoList(int gachaId) const;  // the items, with the odds of the next step

    // ---- Bonuses for draws ----
    std::vector<BonusItemDTO> getGachaBonusDTOList(int gachaId, bool isTen) const;  // gifts that come with each draw
    std::vector<BonusItemDTO> getStepGachaBonusItemInfoList(int stepId) const;      // gifts that come with this step

    // ---- Packs of coins, the cheapest first, and their bonuses ----
    std::vector<VirtualCoinEntity> getCoinPriceList() const;          // packs of coins at the usual price
    std::vector<VirtualCoinSaleEntity> getSaleCoinPriceList() const;  // packs that the player can buy in a sale
    // Whether the pack can be bought now, with all bonuses that it had at `seenAt`, when the player saw it.
    bool isStillOffered(const VirtualCoinEntity& pack, std::int64_t seenAt) const;
    bool isInCoinBonusTerm() const;  // whether packs of coins come with gifts now
    std::vector<BonusItemDTO> getCoinBonusItemList(int packType, std::int64_t time) const;  // the pack's gifts
    void earnCoinBonusIfPossible(int packType, std::int64_t boughtAt);  // puts the pack's gifts into the gift box

    // ---- Draws and coin bonuses that the player has not seen yet. A payment may have succeeded on another screen, or
    // before a restart ----
    bool hasUnseenDraw() const;   // whether there is a paid draw that the player has not seen
    bool loadOldestUnseenDraw();  // copies this draw to lastDraw; false: the player has seen all
    void markDrawSeen();          // stores that the player has seen lastDraw
    std::optional<std::vector<BonusItemDTO>> loadUnseenCoinBonus();  // gifts of a pack of coins; nullopt: all were seen
    void markCoinBonusSeen();  // stores that the player has seen the gifts that loadUnseenCoinBonus() has returned

    // ---- A character who tells the player how few coins are missing for a draw ----
    // Call this each time the player looks at the gacha. Returns whether the character appears this time.
    bool canShowCharaAppeal(const GachaBaseEntity& gacha);
    void resetNonpurchasableDisplayCount(int gachaId);  // makes the character appear at the next look at the gacha

    // Chooses the items of one draw from `all` at random. Does not give them to the player: grant() does that.
    std::vector<GachaItemDTO> selectItems(int gachaId, GachaDraw::Kind kind,
                                          const std::vector<GachaItemDTO>& all) const;

private:
    std::vector<BonusItemDTO> getBonusesOf(const GachaDraw& draw) const;  // gifts for this draw
    static void markPurchaseSeen(int id);  // `id`: the PlayerUnseenDealEntity of a draw or a pack of coins

    int _shownDraw = 0, _shownBonus = 0;  // the ids of the PlayerUnseenDealEntity rows that are being shown
};
