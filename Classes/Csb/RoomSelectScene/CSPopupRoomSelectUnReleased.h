#pragma once
#include "DataModel/Room/RoomDTO.h"
#include "Module/UI/BasePopup.h"

// Tells when a room can be had.
class CSPopupRoomSelectUnReleased : public BasePopup {
public:
    explicit CSPopupRoomSelectUnReleased(const RoomDTO& room) : BasePopup("popup_extension.csb"), _room(room) {}
    bool init() override;

protected:
    void addBtnEvent() override {
        addButton(0, getCsb(), "//btn_close", [this] { hide(); });
    }

private:
    RoomDTO _room;
};
