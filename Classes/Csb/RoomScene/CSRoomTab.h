#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Module/UI/BaseCsb.h"

namespace ROOM {
enum class TAB { Furniture, Bg, Poster };
}

// Three tabs for the three kinds of things that a room takes.
class CSRoomTab : public BaseCsb {
public:
    explicit CSRoomTab(engine::Node* drawn) : BaseCsb("room_tab.csb", drawn) {}
    bool init() override;
    std::function<void(ROOM::TAB)> onChangeTab;  // by a tap
    void setTab(ROOM::TAB tab);
    std::vector<MakeOverItemDTO> getItems() const;  // what the player owns of that kind

private:
    ROOM::TAB _tab = ROOM::TAB::Furniture;
};
