#pragma once
#include "Module/UI/BaseCsb.h"

// The backdrop of arrows behind announcements on the board.
class CSCommonBG : public BaseCsb {
public:
    CSCommonBG() : BaseCsb("BG_arrow.csb") {}
};
