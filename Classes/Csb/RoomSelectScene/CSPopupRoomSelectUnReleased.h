#pragma once
#include "DataModel/Room/RoomDTO.h"
#include "Module/UI/BasePopup.h"

// Says how a room becomes available.
class CSPopupRoomSelectUnReleased : public BasePopup {
public:
    explicit CSPopupRoomSelectUnReleased(const RoomDTO& room) : BasePopup("popup_extension.csb"), _room(room) {}
    bool init() override;

protected:
    void addBtnEvent() override {
        addButton("//btn_close", [this] { hide(); });
    }

private:
    RoomDTO _room;
};
