#pragma once
#include "Module/UI/BasePopup.h"

// The visit history of a room: who visited the room while the player was away. The popup lists each visit only once,
// with a comment, the love that the visit has earned, and the money that the visitor has taken.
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
