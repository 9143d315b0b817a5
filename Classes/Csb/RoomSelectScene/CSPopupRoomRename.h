#pragma once
#include "Csb/EventScene/CSPopupRename.h"

// The popup for renaming a room.
class CSPopupRoomRename : public CSPopupRename {
public:
    using CSPopupRename::CSPopupRename;
    bool init() override;
};
