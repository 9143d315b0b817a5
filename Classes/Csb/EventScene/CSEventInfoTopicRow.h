#pragma once
#include "Module/UI/BaseCsb.h"

// What an event's items are, and how many of them it takes for the last piece of furniture.
class CSEventInfoTopicRow : public BaseCsb {
public:
    explicit CSEventInfoTopicRow(int eventId) : BaseCsb("eve_list_9_2.csb"), _eventId(eventId) {}
    bool init() override;

private:
    int _eventId;
};
