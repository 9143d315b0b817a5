#pragma once

// What something costs: tickets or, if the player has too few tickets, coins. Only tickets are paid by this class.
// Coins are spent by CoinService, as the server keeps them.
struct Price {
    int tickets, coins = 0;

    bool isPayableInTickets() const;  // whether the player has enough tickets
    bool payInTickets() const;        // takes the tickets; false: the player has too few. The caller has to save
};
