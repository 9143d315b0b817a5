#pragma once
#include "Csb/Common/Story/RealChara.h"

// The RealChara that screens create. Its pictures already contain the outline that OutlineSimpleCsb adds by a shader.
class OutlineRealChara : public RealChara {
public:
    using RealChara::RealChara;
};
