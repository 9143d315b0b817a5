#pragma once
#include "Module/UI/BaseCsb.h"

// Parts the rewards that are still ahead from those that are the player's.
class CSEventInfoReceivedSplitRow : public BaseCsb {
public:
    CSEventInfoReceivedSplitRow() : BaseCsb("eve_list_10.csb") {}
    bool init() override {
        BaseCsb::init();
        setSize(getSize());
        return true;
    }
};
