#pragma once
#include "DataModel/Shop/GiftDTO.h"
#include "engine/base/Ref.h"

namespace tamberlink {

// The server uses the same numbers.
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

// The gift box. After thirty days a gift disappears, unless it was paid for. Coins count as received when the server
// has added them.
class GiftBoxService : public engine::Ref {
public:
    // Messages that say where a gift comes from, by their ids in the master data.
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
    // The player gets so many tickets in place of a gift that would be useless, such as clothes already owned.
    static constexpr int ticketsInstead = 10;

    // Returns the gift's id. `eventId`: the event to which event items or doll tickets belong. `eventItemRewardId`:
    // only for a reward for collecting event items.
    int addGift(tamberlink::GCoinID reason, const CommonItemEntity& item, const std::string& message, int eventId = 0,
                int eventItemRewardId = 0);

    std::vector<GiftDTO> getGiftDTOList();  // also the latest received ones; the newest first
    // The gifts of an older list as they are now, without those that are gone, or whose event has ended.
    static std::vector<GiftDTO> getCurrentState(const std::vector<GiftDTO>& listed);
    bool isAllReceived();

    // GameEvent::updateGiftboxUi follows after `uiDelay` seconds or, for coins, with the server's answer.
    void receiveItem(const GiftDTO& gift, float uiDelay) { receiveAllItem({gift}, uiDelay); }
    void receiveAllItem(const std::vector<GiftDTO>& gifts, float uiDelay);
    void markGCoinsReceived(const std::vector<int>& ids);  // called when the server has added the coins

private:
    void removeBadgeOfEmptyBox();
    void claimCoinGifts(const std::vector<int>& giftIds);
    void receiveAllGCoins(const std::vector<int>& giftIds);
    void dispatchUpdateUIEvent(float delay);  // in seconds
};
