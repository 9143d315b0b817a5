#pragma once
#include "DataModel/Room/MakeOverItemDTO.h"
#include "Module/UI/BaseCsb.h"

namespace ROOM {
enum class TAB { Furniture, Bg, Poster };  // Bg: wallpapers
}

class CSRoomTab : public BaseCsb {
public:
    explicit CSRoomTab(engine::Node* layoutNode) : BaseCsb("room_tab.csb", layoutNode) {}
    bool init() override;
    std::function<void(ROOM::TAB)> onChangeTab;
    void setTab(ROOM::TAB tab);  // does not call onChangeTab
    std::vector<MakeOverItemDTO> getItems() const;

private:
    ROOM::TAB _tab = ROOM::TAB::Furniture;
};
