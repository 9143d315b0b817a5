#pragma once
#include "DataModel/Shop/GiftDTO.h"
#include "engine/base/Ref.h"

namespace tamberlink {

// The reason for a gift; the server uses the same numbers.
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

// The gift box, in which each reward waits for thirty days until the player receives it, once. Only the server can
// grant coins, so a gift of coins stays until the server has confirmed it.
class GiftBoxService : public engine::Ref {
public:
    // The master data's messages that say where a gift comes from.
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
    static constexpr int ticketsInstead = 10;  // of a promised thing that the player cannot have any more

    // Stores the gift at once and sets the menu's "new" badge. Doll tickets and event items need their event's id, and
    // rewards for event items their row. Returns the gift's id.
    int addGift(tamberlink::GCoinID reason, const CommonItemEntity& item, const std::string& message, int eventId = 0,
                int eventItemRewardId = 0);

    // The latest first. All waiting gifts are listed until they expire, and as many received ones as there is room for.
    std::vector<GiftDTO> getGiftDTOList();
    // The present state of the gifts that a list shows: new gifts are not added, and received ones stay.
    static std::vector<GiftDTO> getUpdatedGifts(const std::vector<GiftDTO>& shown);
    bool isAllReceived();

    // GameEvent::updateGiftboxUi is dispatched after `uiDelay` seconds or, when the gifts include coins, with the
    // server's answer.
    void receiveItem(const GiftDTO& gift, float uiDelay) { receiveAllItem({gift}, uiDelay); }
    void receiveAllItem(const std::vector<GiftDTO>& gifts, float uiDelay);
    void markGCoinsReceived(const std::vector<int>& ids);  // call when the server has granted their coins

private:
    void receiveAllGCoins(const std::vector<int>& listed);
    void dispatchUpdateUIEvent(float delay);
};
