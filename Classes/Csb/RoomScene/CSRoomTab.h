#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Module/UI/BaseCsb.h"

namespace ROOM {
enum class TAB { Furniture, Bg, Poster };
}

// The three tabs for the three kinds of room items.
class CSRoomTab : public BaseCsb {
public:
    explicit CSRoomTab(engine::Node* drawn) : BaseCsb("room_tab.csb", drawn) {}
    bool init() override;
    std::function<void(ROOM::TAB)> onChangeTab;  // called only for taps
    void setTab(ROOM::TAB tab);
    std::vector<MakeOverItemDTO> getItems() const;  // the player's items of the current tab

private:
    ROOM::TAB _tab = ROOM::TAB::Furniture;
};
