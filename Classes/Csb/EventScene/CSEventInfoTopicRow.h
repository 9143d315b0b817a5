#pragma once
#include "Module/UI/BaseCsb.h"

// An event's large picture, and how many event items the player should collect.
class CSEventInfoTopicRow : public BaseCsb {
public:
    explicit CSEventInfoTopicRow(int eventId) : BaseCsb("eve_list_9_2.csb"), _eventId(eventId) {}
    bool init() override;

private:
    int _eventId;
};
