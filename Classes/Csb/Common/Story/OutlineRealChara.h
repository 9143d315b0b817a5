#pragma once
#include "Csb/Common/Story/RealChara.h"

// The same as RealChara, but all screens use this class. Unlike OutlineSimpleCsb, it adds no outline, since the
// figure's pictures already contain one.
class OutlineRealChara : public RealChara {
public:
    using RealChara::RealChara;
};
