#pragma once
#include "Module/UI/BasePopup.h"

// Asks the player whether to remove all furniture and posters from the room. They go back into the drawer.
class CSPopupRoomRemoveAll : public BasePopup {
public:
    CSPopupRoomRemoveAll() : BasePopup("popup_room.csb") {}
    std::function<void()> onTapOK;

protected:
    void addBtnEvent() override {
        addButton("//btn_close", [this] { hide(); });
        addButton("//btn_ok", [this] { hide(onTapOK); })->ignoreHastyTaps();
    }
};
