#pragma once

// What something costs: tickets, or coins when the player has too few of them. Tickets are paid here; the server keeps
// the coins, and CoinService spends them.
struct Price {
    int tickets, coins = 0;

    // Whether the player has the tickets. In the master data 0 of them mean that the thing is free, unless it costs
    // coins: then tickets do not buy it.
    bool isPayableInTickets() const;
    bool payInTickets() const;  // false: the player cannot, and nothing has changed. The caller saves the player.
};
