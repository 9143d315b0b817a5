#pragma once
#include "Module/UI/BasePopup.h"

// Who was in a room while the player was away: what they say, how much love they brought, and what they took. Each
// visit is told once.
class CSPopupRH : public BasePopup {
public:
    explicit CSPopupRH(int roomId) : BasePopup("popup_RH.csb"), _roomId(roomId) {}
    bool init() override;

protected:
    void addBtnEvent() override {
        addButton(0, getCsb(), "//btn_close", [this] { hide(); });
    }

private:
    int _roomId;
};
