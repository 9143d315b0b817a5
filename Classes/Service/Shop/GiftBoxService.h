#pragma once
#include "DataModel/Shop/GiftDTO.h"
#include "GameEvents.h"
#include "engine/base/Ref.h"

namespace tamberlink {

// What a gift is given for; the server keeps the same numbers.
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

// Everything that is not the player's at once waits in the gift box until it is taken out. Coins are the server's to
// give: their gifts stay until it has said yes.
class GiftBoxService : public engine::Ref {
public:
    // Where a gift comes from, in words of the master data.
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

    // Stored at once, and marked as new in the menu. Doll tickets and event items belong to an event, and the rewards
    // for event items tell their row. Returns the gift's id.
    int addGift(tamberlink::GCoinID reason, const CommonItemEntity& item, const std::string& message, int eventId = 0,
                int eventItemRewardId = 0);

    // The latest first. All that wait are listed, until they are too old; of the received ones as many as there is room
    // for.
    std::vector<GiftDTO> getGiftDTOList();
    bool isAllReceived();

    // GameEvent::updateGiftboxUi tells that the list has changed: after `uiDelay` seconds, or with the server's
    // answer when there are coins among the gifts.
    void receiveItem(const GiftDTO& gift, float uiDelay) { receiveAllItem({gift}, uiDelay); }
    void receiveAllItem(const std::vector<GiftDTO>& gifts, float uiDelay);
    void markGCoinsReceived(const std::vector<int>& ids);  // the server has given them

private:
    void receiveAllGCoins(const std::vector<PlayerGiftBoxEntity>& gifts);
    void dispatchUpdateUIEvent(float delay);
};
