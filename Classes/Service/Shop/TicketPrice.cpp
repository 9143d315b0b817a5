#include "Service/Shop/TicketPrice.h"
#include "DataModel/Game/PlayerEntity.h"
#include "GameManager.h"

bool TicketPrice::isAffordable() const { return _isAccepted && player().ticket >= _count; }

bool TicketPrice::pay() const {
    if (!isAffordable()) return false;
    player().ticket -= _count;
    return true;
}
