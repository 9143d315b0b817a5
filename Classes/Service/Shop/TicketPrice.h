#pragma once
#include "DataModel/Room/CommonMakeOverItemEntity.h"

// What something costs in tickets. Coins are another matter: the server keeps them, and CoinService spends them.
class TicketPrice {
public:
    // In the master data 0 tickets mean that the thing is free, unless it costs coins: then tickets do not buy it.
    explicit TicketPrice(int count, int coins = 0) : _count(count), _isAccepted(count > 0 || coins <= 0) {}
    explicit TicketPrice(const CommonMakeOverItemEntity& thing) : TicketPrice(thing.ticket, thing.coin) {}

    bool isAffordable() const;
    bool pay() const;  // false: the player cannot, and nothing has changed. The caller saves the player.

private:
    int _count;
    bool _isAccepted;
};
