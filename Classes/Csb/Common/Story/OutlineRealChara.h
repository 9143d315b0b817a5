#pragma once
#include "Csb/Common/Story/RealChara.h"

// Adds no outline, despite its name: the figure's pictures contain one.
class OutlineRealChara : public RealChara {
public:
    using RealChara::RealChara;
};
