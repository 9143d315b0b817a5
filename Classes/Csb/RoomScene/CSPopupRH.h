#pragma once
#include "Module/UI/BasePopup.h"

// The visit history of a room: who visited the room while the player was away. For each visit, the popup shows a
// comment, the love that the visit has earned, and the money that the visit has cost the player. When the popup is
// opened again, it leaves out these visits.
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
