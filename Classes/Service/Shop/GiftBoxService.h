#pragma once
#include "DataModel/Shop/GiftDTO.h"
#include "engine/base/Ref.h"

namespace tamberlink {

// The reason for a gift. The server uses the same numbers.
enum class GCoinID {
    None,
    LoginBonus,
    Omikuji = 3,
    Quiz,
    Compensation,
    EventReward = 7,
    ExtraLoginBonus,
    CasinoExchange,
    Gacha,
    CoinPurchase,
    StepGacha,
    DungeonBoss,
};

}  // namespace tamberlink

// The gift box. Most rewards go there, and the player has thirty days to receive them. Only the server can add coins,
// so a gift of coins counts as received when the server has confirmed it.
class GiftBoxService : public engine::Ref {
public:
    // The ids of the messages that say where a gift comes from, in the master data.
    enum class Phrase {
        LoginBonus = 1,
        Quiz = 3,
        Omikuji,
        EventItemReward,
        EventRankReward,
        CasinoExchange = 8,
        DungeonBoss,
    };
    static std::string getPhrase(Phrase phrase);
    // For a gift that the player cannot have, such as clothes already owned.
    static constexpr int ticketsInstead = 10;

    // Returns the gift's id. Event items and doll tickets need `eventId`. A reward for collecting event items also
    // needs `eventItemRewardId`.
    int addGift(tamberlink::GCoinID reason, const CommonItemEntity& item, const std::string& message, int eventId = 0,
                int eventItemRewardId = 0);

    std::vector<GiftDTO> getGiftDTOList();  // also the latest received ones; the newest first
    // The same gifts as they are now, without those that are gone, or whose event has ended.
    static std::vector<GiftDTO> getCurrentState(const std::vector<GiftDTO>& listed);
    bool isAllReceived();

    // GameEvent::updateGiftboxUi follows: after `uiDelay` seconds or, if there are coins among the gifts, when the
    // server has answered.
    void receiveItem(const GiftDTO& gift, float uiDelay) { receiveAllItem({gift}, uiDelay); }
    void receiveAllItem(const std::vector<GiftDTO>& gifts, float uiDelay);
    void markGCoinsReceived(const std::vector<int>& ids);  // called when the server has added the coins

private:
    void removeBadgeOfEmptyBox();
    void claimCoinGifts(const std::vector<int>& giftIds);
    void receiveAllGCoins(const std::vector<int>& giftIds);
    void dispatchUpdateUIEvent(float delay);  // in seconds
};
