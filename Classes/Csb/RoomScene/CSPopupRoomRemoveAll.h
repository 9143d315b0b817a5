#pragma once
#include "Module/UI/BasePopup.h"

// Asks whether to put all furniture and posters of the room back into the drawer.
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
