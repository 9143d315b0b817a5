#pragma once
#include "Csb/Common/Story/RealChara.h"

// The figure as screens make it. Its outline is part of its pictures.
class OutlineRealChara : public RealChara {
public:
    using RealChara::RealChara;
};
