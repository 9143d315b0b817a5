#include "Service/Shop/Price.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameManager.h"

bool Price::isPayableInTickets() const { return (tickets > 0 || coins <= 0) && player().ticket >= tickets; }

bool Price::payInTickets() const {
    if (!isPayableInTickets()) return false;
    player().ticket -= tickets;
    return true;
}
