#pragma once
#include "Module/UI/BasePopup.h"

// Explains the rooms on the player's first visit.
class CSPopupRoomSelectGuidance : public BasePopup {
public:
    CSPopupRoomSelectGuidance() : BasePopup("popup_extension_neme.csb") {}

protected:
    void addBtnEvent() override {
        addButton("//btn_close", [this] { hide(); });
    }
};
