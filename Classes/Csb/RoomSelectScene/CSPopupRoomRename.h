#pragma once
#include "Csb/EventScene/CSPopupRename.h"

// Names a room.
class CSPopupRoomRename : public CSPopupRename {
public:
    using CSPopupRename::CSPopupRename;
    bool init() override;
};
