#pragma once
#include "Module/UI/BasePopup.h"

// The visit history of a room. For each character who was there while the player was away, it shows a comment, the love
// earned by the visit, and the money taken. Each visit is shown once.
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
