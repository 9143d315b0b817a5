#pragma once
#include "Csb/EventScene/CSPopupRename.h"

// The popup in which the player renames a room.
class CSPopupRoomRename : public CSPopupRename {
public:
    using CSPopupRename::CSPopupRename;
    bool init() override;
};
