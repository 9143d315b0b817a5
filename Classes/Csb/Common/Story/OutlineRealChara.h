#pragma once
#include "Csb/Common/Story/RealChara.h"

// The class that screens use for a RealChara. Unlike OutlineSimpleCsb, it adds no outline, since the pictures already
// contain one.
class OutlineRealChara : public RealChara {
public:
    using RealChara::RealChara;
};
