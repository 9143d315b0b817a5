#pragma once
#include "Module/UI/BaseCsb.h"

// Divides the rewards that can still be earned from the received ones.
class CSEventInfoReceivedSplitRow : public BaseCsb {
public:
    CSEventInfoReceivedSplitRow() : BaseCsb("eve_list_10.csb") {}
};
