#pragma once

// What something costs: tickets or, if the player has too few tickets, coins. This class can only pay with tickets.
// CoinService pays with coins, as the server keeps these.
struct Price {
    int tickets, coins = 0;

    bool isAffordableInTickets() const;  // whether the player has enough tickets
    bool payInTickets() const;           // takes the tickets; false: the player has too few. The caller has to save
};
