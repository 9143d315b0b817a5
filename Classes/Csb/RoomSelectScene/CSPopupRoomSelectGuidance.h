#pragma once
#include "Module/UI/BasePopup.h"

// Explains the rooms, once.
class CSPopupRoomSelectGuidance : public BasePopup {
public:
    CSPopupRoomSelectGuidance() : BasePopup("popup_extension_neme.csb") {}

protected:
    void addBtnEvent() override {
        addButton(0, getCsb(), "//btn_close", [this] { hide(); });
    }
};
