#pragma once
#include "Module/UI/BasePopup.h"

// Asks the player to allow the messages that tell of full dice and of guests.
class CSPopupPush : public BasePopup {
public:
    CSPopupPush() : BasePopup("popup_push.csb") {}
    bool init() override;
    std::function<void()> onClosed;

protected:
    void addBtnEvent() override;
};
