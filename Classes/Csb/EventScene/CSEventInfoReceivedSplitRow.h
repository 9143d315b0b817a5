#pragma once
#include "Module/UI/BaseCsb.h"

// The divider between the rewards that are still ahead and those already received.
class CSEventInfoReceivedSplitRow : public BaseCsb {
public:
    CSEventInfoReceivedSplitRow() : BaseCsb("eve_list_10.csb") {}
};
