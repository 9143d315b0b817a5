#pragma once
#include "Module/UI/BaseCsb.h"

// The number of the player's event items.
class CSEventPoint : public BaseCsb {
public:
    CSEventPoint(int eventId, engine::Node* layoutNode) : BaseCsb("eve_point.csb", layoutNode), _eventId(eventId) {}
    bool init() override;
    void updateItemCount(int count);

private:
    int _eventId;
    int _shownCount = -1;  // -1 until the first count is shown
};
