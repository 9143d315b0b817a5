#pragma once
#include "Csb/EventScene/CSPopupRename.h"

class CSPopupRoomRename : public CSPopupRename {
public:
    using CSPopupRename::CSPopupRename;
    bool init() override;
};
