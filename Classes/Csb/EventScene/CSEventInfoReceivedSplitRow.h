#pragma once
#include "Module/UI/BaseCsb.h"

// The divider in an event's reward list: above it are the rewards that can still be earned, below it the received ones.
class CSEventInfoReceivedSplitRow : public BaseCsb {
public:
    CSEventInfoReceivedSplitRow() : BaseCsb("eve_list_10.csb") {}
};
