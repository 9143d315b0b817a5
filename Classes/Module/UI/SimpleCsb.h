#pragma once
#include "Module/UI/BaseCsb.h"

// A BaseCsb for a layout that needs no code of its own.
class SimpleCsb : public BaseCsb {
public:
    using BaseCsb::BaseCsb;
};
