#pragma once
#include "Module/UI/BasePopup.h"

// Who visited a room while the player was away, with a comment, the love that the visit has earned, and what it has
// cost. Each visit is shown only once.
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
