#pragma once

// What something costs: tickets or, if the player has too few, coins, which CoinService takes.
struct Price {
    int tickets, coins = 0;

    bool isAffordableInTickets() const;
    bool payInTickets() const;  // false: the player has too few. The caller has to save
};
