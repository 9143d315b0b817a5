#include "Service/Shop/Price.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameManager.h"
#include "Service/Shop/Balance.h"

bool Price::isAffordableInTickets() const {
    const bool costsOnlyCoins = tickets <= 0 && coins > 0;
    return !costsOnlyCoins && player().ticket >= tickets;
}

bool Price::payInTickets() const {
    if (!isAffordableInTickets()) return false;
    changeBalance(player().ticket, -tickets);
    return true;
}
