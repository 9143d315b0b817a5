#pragma once
#include "Module/UI/BaseCsb.h"

// The backdrop of arrows behind announcements on the board. No screen uses it at present.
class CSCommonBG : public BaseCsb {
public:
    CSCommonBG() : BaseCsb("BG_arrow.csb") {}
};
