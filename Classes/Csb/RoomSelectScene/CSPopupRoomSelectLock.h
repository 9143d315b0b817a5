#pragma once
#include "Module/UI/BasePopup.h"

// Asks whether to lock a room, which sends its visitors home and keeps others away, or to unlock it.
class CSPopupRoomSelectLock : public BasePopup {
public:
    // `isLocked`: the room is locked now, so the popup offers to unlock it.
    explicit CSPopupRoomSelectLock(bool isLocked) : BasePopup("popup_extension_close.csb"), _isLocked(isLocked) {}
    bool init() override;
    std::function<void()> onTapYes;

protected:
    void addBtnEvent() override;

private:
    bool _isLocked;
};
