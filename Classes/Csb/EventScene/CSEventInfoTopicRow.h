#pragma once
#include "Module/UI/BaseCsb.h"

// The row that explains an event's items, and how many it takes to earn the last piece of furniture.
class CSEventInfoTopicRow : public BaseCsb {
public:
    explicit CSEventInfoTopicRow(int eventId) : BaseCsb("eve_list_9_2.csb"), _eventId(eventId) {}
    bool init() override;

private:
    int _eventId;
};
