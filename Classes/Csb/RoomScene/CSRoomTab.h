#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Module/UI/BaseCsb.h"

namespace ROOM {
enum class TAB { Furniture, Bg, Poster };  // Bg: wallpapers
}

// The three tabs for the three kinds of room items.
class CSRoomTab : public BaseCsb {
public:
    explicit CSRoomTab(engine::Node* layoutNode) : BaseCsb("room_tab.csb", layoutNode) {}
    bool init() override;
    std::function<void(ROOM::TAB)> onChangeTab;     // called when the player taps another tab
    void setTab(ROOM::TAB tab);                     // opens this tab without calling onChangeTab
    std::vector<MakeOverItemDTO> getItems() const;  // returns the player's items for the open tab

private:
    ROOM::TAB _tab = ROOM::TAB::Furniture;
};
