#pragma once
#include "Module/UI/BasePopup.h"

// Asks the player to confirm that everything in a room is put away.
class CSPopupRoomRemoveAll : public BasePopup {
public:
    CSPopupRoomRemoveAll() : BasePopup("popup_room.csb") {}
    std::function<void()> onTapOK;  // called when the player has confirmed

protected:
    void addBtnEvent() override {
        addButton("//btn_close", [this] { hide(); });
        addButton("//btn_ok", [this] { hide(onTapOK); })->ignoreHastyTaps();
    }
};
