#pragma once
#include "Module/UI/BasePopup.h"

// The visit history popup: who was in a room while the player was away, what they say, the love they brought and the
// money they took. Each visit is shown once.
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
