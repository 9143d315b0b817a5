#pragma once
#include "Csb/Common/Story/RealChara.h"

// The RealChara that screens create. It needs no outline shader, since its pictures contain the outline.
class OutlineRealChara : public RealChara {
public:
    using RealChara::RealChara;
};
