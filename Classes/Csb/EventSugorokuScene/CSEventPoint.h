#pragma once
#include "Module/UI/BaseCsb.h"

// The counter of the player's event items.
class CSEventPoint : public BaseCsb {
public:
    CSEventPoint(int eventId, engine::Node* drawn) : BaseCsb("eve_point.csb", drawn), _eventId(eventId) {}
    bool init() override;
    void updateItemCount(int count);

private:
    int _eventId, _shown = -1;
};
