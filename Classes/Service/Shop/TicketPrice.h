#pragma once
#include "DataModel/Room/CommonMakeOverItemEntity.h"

// What something costs in tickets. Coins are another matter: the server keeps them, and CoinService spends them.
class TicketPrice {
public:
    explicit TicketPrice(int count) : _count(count) {}
    // In the master data 0 tickets mean that the thing is free, unless it costs coins: then tickets do not buy it.
    explicit TicketPrice(const CommonMakeOverItemEntity& thing)
        : _count(thing.ticket), _isAccepted(thing.ticket > 0 || thing.coin <= 0) {}

    bool isAffordable() const;
    bool pay() const;  // false: the player cannot, and nothing has changed. The caller saves the player.

private:
    int _count;
    bool _isAccepted = true;
};
