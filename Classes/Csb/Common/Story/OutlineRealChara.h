#pragma once
#include "Csb/Common/Story/RealChara.h"

// The RealChara that screens create. Its outline is part of its pictures.
class OutlineRealChara : public RealChara {
public:
    using RealChara::RealChara;
};
