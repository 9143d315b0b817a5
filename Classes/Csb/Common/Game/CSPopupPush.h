#pragma once
#include "Module/UI/BasePopup.h"

// Asks the player to allow notifications about full dice and visitors. No screen opens it at present.
class CSPopupPush : public BasePopup {
public:
    CSPopupPush() : BasePopup("popup_push.csb") {}
    bool init() override;
    std::function<void()> onClosed;

protected:
    void addBtnEvent() override;
};
