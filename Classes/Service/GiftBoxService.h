#pragma once
#include "DataModel/CommonItemEntity.h"
#include "engine/base/Ref.h"

namespace tamberlink {

// What a gift is given for; the server keeps the same numbers.
enum class GCoinID {
    LoginBonus = 1,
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

// Gifts that wait to be received.
class GiftBoxService : public engine::Ref {
public:
    // Doll tickets and event items belong to an event.
    void addGift(tamberlink::GCoinID reason, const CommonItemEntity& item, const std::string& message, int eventId = 0);
};
