#include "Csb/RoomScene/CSRoomTab.h"
#include "GameManager.h"
#include "Service/Room/RoomService.h"

// In the order of ROOM::TAB.
static constexpr const char* buttons[] = {"//btn_01", "//btn_02", "//btn_03"};
static constexpr const char* animations[] = {"01", "02", "03"};

// The tabs of the drawer with the player's furniture, wallpapers and posters.
bool CSRoomTab::init() {
    BaseCsb::init();
    for (int i = 0; i < static_cast<int>(std::size(buttons)); ++i) {
        const auto tab = static_cast<ROOM::TAB>(i);
        addButton(buttons[i], [this, tab] {
            if (tab == _tab) return;
            setTab(tab);
            engine::notify(onChangeTab, tab);
        });
    }
    setTab(_tab);
    return true;
}

void CSRoomTab::setTab(ROOM::TAB tab) {
    _tab = tab;
    playAnimation(animations[static_cast<int>(tab)]);
}

std::vector<MakeOverItemDTO> CSRoomTab::getItems() const {
    if (_tab == ROOM::TAB::Bg) return rooms()->getBGListForRoom();
    if (_tab == ROOM::TAB::Poster) return rooms()->getPosterListForRoom();
    return rooms()->getFurnituireListForRoom();
}
