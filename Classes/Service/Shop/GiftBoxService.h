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
    static std::string getPhrase(Phrase phrase);  // the text of the message
    static constexpr int ticketsInstead = 10;  // for a gift that the player cannot have, such as clothes already owned

    // Stores the gift, and shows the "new" badge in the menu. `eventId` is needed for doll tickets and event items, and
    // `eventItemRewardId` for rewards that an event gives for its items. Returns the gift's id.
    int addGift(tamberlink::GCoinID reason, const CommonItemEntity& item, const std::string& message, int eventId = 0,
                int eventItemRewardId = 0);

    std::vector<GiftDTO> getGiftDTOList();  // the latest first; includes received gifts
    static std::vector<GiftDTO> reloadGifts(const std::vector<GiftDTO>& shown);  // the same gifts as they are now
    bool isAllReceived();                                                        // whether no gift waits in the box

    // Sends GameEvent::updateGiftboxUi after `uiDelay` seconds or, if there are coins among the gifts, when the server
    // has answered.
    void receiveItem(const GiftDTO& gift, float uiDelay) { receiveAllItem({gift}, uiDelay); }
    void receiveAllItem(const std::vector<GiftDTO>& gifts, float uiDelay);  // uiDelay: in seconds
    void markGCoinsReceived(const std::vector<int>& ids);  // the server has added the coins of these gifts

private:
    void removeBadgeOfEmptyBox();                                 // the "new" badge in the menu
    void settleAndReceiveCoins(const std::vector<int>& giftIds);  // asks first what became of earlier requests
    void receiveAllGCoins(const std::vector<int>& giftIds);       // asks the server for the coins of these gifts
    void dispatchUpdateUIEvent(float delay);  // sends GameEvent::updateGiftboxUi after so many seconds
};
