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
    // The messages that say where a gift comes from. These are their ids in the master data.
    enum class Phrase {
        LoginBonus = 1,
        Quiz = 3,
        Omikuji,
        EventItemReward,
        EventRankReward,
        CasinoExchange = 8,
        DungeonBoss,
    };
    static std::string getPhrase(Phrase phrase);  // returns this message from the master data
    // How many tickets replace a gift which the player cannot have, such as clothes already owned.
    static constexpr int ticketsInstead = 10;

    // Puts a gift into the gift box, shows the "new" badge in the menu, and returns the gift's id. Event items and doll
    // tickets need `eventId`. A reward for collecting event items also needs `eventItemRewardId`.
    int addGift(tamberlink::GCoinID reason, const CommonItemEntity& item, const std::string& message, int eventId = 0,
                int eventItemRewardId = 0);

    std::vector<GiftDTO> getGiftDTOList();  // the gifts in the box, also received ones, the latest first
    // Returns the same gifts as they are now, without those whose event has ended.
    static std::vector<GiftDTO> getCurrentState(const std::vector<GiftDTO>& listed);
    bool isAllReceived();

    // Gives the player what the gifts contain. Then sends GameEvent::updateGiftboxUi: after `uiDelay` seconds or, if
    // there are coins among the gifts, when the server has answered.
    void receiveItem(const GiftDTO& gift, float uiDelay) { receiveAllItem({gift}, uiDelay); }
    void receiveAllItem(const std::vector<GiftDTO>& gifts, float uiDelay);
    // Called when the server has added the coins.
    void markGCoinsReceived(const std::vector<int>& ids);  // marks these gifts of coins as received

private:
    void removeBadgeOfEmptyBox();  // removes the "new" badge in the menu if no gift is left
    // Finds out whether an earlier request has brought the coins of these gifts. If not, asks the server for them.
    void claimCoinGifts(const std::vector<int>& giftIds);
    void receiveAllGCoins(const std::vector<int>& giftIds);  // asks the server for the free coins of these gifts
    void dispatchUpdateUIEvent(float delay);                 // sends GameEvent::updateGiftboxUi after so many seconds
};
