#pragma once
#include "Module/UI/BaseCsb.h"

// A part that needs nothing more than its layout.
class SimpleCsb : public BaseCsb {
public:
    using BaseCsb::BaseCsb;
};
