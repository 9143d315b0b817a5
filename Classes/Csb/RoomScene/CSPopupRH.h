#pragma once
#include "Module/UI/BasePopup.h"

// The visit history of a room: who was there while the player was away. Each visit is listed only the first time that
// this opens, with a comment, the love that it has earned, and the money that the visitor has taken.
class CSPopupRH : public BasePopup {
public:
    explicit CSPopupRH(int roomId) : BasePopup("popup_RH.csb"), _roomId(roomId) {}
    void show(std::function<void()> shown = {}) override;

protected:
    void addBtnEvent() override {
        addButton("//btn_close", [this] { hide(); });
    }

private:
    int _roomId;
};
